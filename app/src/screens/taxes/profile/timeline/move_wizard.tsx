import GuestIcon from "@mui/icons-material/DoNotDisturbOnOutlined";
import HomeIcon from "@mui/icons-material/HomeOutlined";
import RentalIcon from "@mui/icons-material/KeyOutlined";
import SoldIcon from "@mui/icons-material/SellOutlined";
import { type OrvOption, pickOption } from "orv_ui";
import { now } from "platform";
import { CardId, PersonalHome, type TaxAddress } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { showDone } from "../../../../widgets/show_done.ts";
import { editHomeEnd } from "../../property/editors/end_home.tsx";
import { editHome } from "../../property/editors/home_editor.tsx";
import { editTaxAddress } from "../life/edit_tax_address.tsx";
import { laneColor } from "./lane_colors.ts";
import { openHomes, openRentals } from "./open_places.ts";
import { pickHome, pickRental } from "./pick_record.tsx";

/** Records a move, then what became of the place left, and what the new one is. */
export async function recordMove(isShown: () => boolean): Promise<void> {
  const store = CorvaneStore.instance;
  const known = new Set(store.taxAddresses.map(({ id }) => id));
  await editTaxAddress();
  const move = store.taxAddresses.find(({ id }) => !known.has(id));
  if (!move || !isShown()) return;
  await askAboutOldPlace(move, isShown);
  if (isShown()) await askAboutNewPlace(move, isShown);
}

type OldPlace = "sold" | "rented" | "kept" | "notMine";

async function askAboutOldPlace({ from }: TaxAddress, isShown: () => boolean): Promise<void> {
  const homes = openHomes();
  const choice = await pickOption({
    title: "The place you left",
    value: undefined,
    options: homes.length > 0 ? [...ownPlaceLeft(), notMine] : [notMine],
  });
  if (!choice || choice.value === "notMine" || !isShown()) return;
  const home = await pickHome(homes);
  if (!home) return;
  const day = from.subtract({ days: 1 });
  if (choice.value !== "kept") {
    if (isShown()) await editHomeEnd(home, { how: choice.value, day });
    return;
  }
  const step = await CorvaneStore.instance.editHome(home.id, (it) => it.leftAfter(day));
  showDone(`${home.name} is a second home now`, step);
}

const ownPlaceLeft = (): readonly OrvOption<OldPlace>[] => [
  {
    value: "sold",
    label: "Sold it",
    detail: "The gain on it, and whether it is taxed",
    icon: <SoldIcon style={{ color: laneColor("home", 3) }} />,
  },
  {
    value: "rented",
    label: "Renting it out now",
    detail: "A rental from the day you left",
    icon: <RentalIcon style={{ color: laneColor("rental", CorvaneStore.instance.rentals.length) }} />,
  },
  {
    value: "kept",
    label: "Kept it",
    detail: "Still yours to use: a second home",
    icon: <HomeIcon style={{ color: laneColor("lived") }} />,
  },
];

const notMine: OrvOption<OldPlace> = {
  value: "notMine",
  label: "It was not mine",
  detail: "A rented place, or someone else's",
  icon: <GuestIcon />,
};

type NewPlace = "bought" | "otherHome" | "rental" | "notMine";

async function askAboutNewPlace(move: TaxAddress, isShown: () => boolean): Promise<void> {
  const store = CorvaneStore.instance;
  const others = openHomes().filter(({ use }) => use !== "main");
  // The home that was left may have just become a rental.
  const rentals = openRentals().filter(
    ({ placedInService: start }) => !start || Temporal.PlainDate.compare(start, move.from) < 0,
  );
  const choice = await pickOption({
    title: "The place you moved to",
    value: undefined,
    options: newPlaces.filter(
      ({ value }) =>
        (value !== "otherHome" || others.length > 0) && (value !== "rental" || rentals.length > 0),
    ),
  });
  if (!isShown()) return;
  const { from, state } = move;
  switch (choice?.value) {
    case "bought": {
      const draft = new PersonalHome({
        id: CardId.create(),
        name: "",
        state,
        use: "main",
        purchasedOn: from,
        from,
        addedAt: now(),
      });
      return editHome(undefined, { draft });
    }
    case "rental": {
      const rental = await pickRental(rentals);
      if (!rental || !isShown()) return;
      const step = await store.applyStop(rental, from.subtract({ days: 1 }), "movedIn");
      return showDone(`${rental.name} is your home now`, step);
    }
    case "otherHome": {
      const home = await pickHome(others);
      if (!home) return;
      const step = await store.editHome(home.id, (it) => it.movedIntoOn(from));
      return showDone(`${home.name} is your main home now`, step);
    }
  }
}

const newPlaces: readonly OrvOption<NewPlace>[] = [
  {
    value: "bought",
    label: "Bought it",
    detail: "Your main home from the move",
    icon: <HomeIcon style={{ color: laneColor("lived") }} />,
  },
  {
    value: "otherHome",
    label: "One of my other homes",
    detail: "Your main home from the move",
    icon: <HomeIcon style={{ color: laneColor("home") }} />,
  },
  {
    value: "rental",
    label: "It was my rental",
    detail: "It stops being one the day before",
    icon: <RentalIcon style={{ color: laneColor("rental") }} />,
  },
  {
    value: "notMine",
    label: "Renting it, or someone else's",
    detail: "Nothing more to add",
    icon: <GuestIcon />,
  },
];
