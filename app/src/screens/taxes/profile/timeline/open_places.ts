import { shownPerson } from "../../../../tax/person/index.ts";

/** The homes that are still one's own. */
export const openHomes = () => shownPerson().homes.filter(({ until }) => !until);

/** The rentals that are still rented out. */
export const openRentals = () => shownPerson().rentals.filter(({ outOfService }) => !outOfService);
