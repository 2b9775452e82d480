import { fillLandlord } from "./landlord.ts";

export default () => fillLandlord({ sharesBusiness: true });
