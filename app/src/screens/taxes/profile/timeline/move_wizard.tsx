import GuestIcon from "@mui/icons-material/DoNotDisturbOnOutlined";
import HomeIcon from "@mui/icons-material/HomeOutlined";
import RentalIcon from "@mui/icons-material/KeyOutlined";
import { type OrvOption, pickOption } from "orv_ui";
import { now } from "platform";
import { CardId, PersonalHome, type TaxAddress } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { showDone } from "../../../../widgets/show_done.ts";
import { editHome } from "../../property/editors/home_editor.tsx";
import { askAboutOldHome, saveMovedInto } from "../../property/editors/old_home.tsx";
import { editTaxAddress } from "../life/edit_tax_address.tsx";
import { laneColor } from "./lane_colors.ts";
import { homesToMoveInto, rentalsToMoveInto } from "./open_places.ts";
import { pickHome, pickRental } from "./pick_record.tsx";
import type { TimelinePage } from "./timeline_page.ts";

/** Records a move, then what became of the place left, and what the new one is. */
export async function recordMove({ year, isShown }: TimelinePage): Promise<void> {
  const store = CorvaneStore.instance;
  const known = new Set(store.taxAddresses.map(({ id }) => id));
  await editTaxAddress(undefined, { year });
  const move = store.taxAddresses.find(({ id }) => !known.has(id));
  if (!move || !isShown()) return;
  await askAboutOldHome(move.from, { isShown });
  if (isShown()) await askAboutNewPlace(move, isShown);
}

type NewPlace = "bought" | "otherHome" | "rental" | "notMine";

async function askAboutNewPlace({ from, state }: TaxAddress, isShown: () => boolean): Promise<void> {
  const store = CorvaneStore.instance;
  const homes = homesToMoveInto(from);
  const rentals = rentalsToMoveInto(from);
  const choice = await pickOption({
    title: "The place you moved to",
    value: undefined,
    options: newPlaces.filter(
      ({ value }) =>
        (value !== "otherHome" || homes.length > 0) && (value !== "rental" || rentals.length > 0),
    ),
  });
  if (!isShown()) return;
  const until = lastDayThere(from);
  switch (choice?.value) {
    case "bought": {
      const bought = new PersonalHome({
        id: CardId.create(),
        name: "",
        state,
        use: "main",
        purchasedOn: from,
        from,
        addedAt: now(),
      });
      await editHome(undefined, { draft: until ? bought.leftAfter(until) : bought });
      if (store.homes.some(({ id }) => id === bought.id)) await saveMovedInto(bought, from);
      return;
    }
    case "rental": {
      const rental = await pickRental(rentals);
      if (!rental || !isShown()) return;
      const lastDay = from.subtract({ days: 1 });
      const id = store.homeIdAfter(rental, lastDay);
      const step = await store.together((it) => [
        it.applyStop(rental, lastDay, "movedIn"),
        ...(until ? [it.editHome(id, (home) => home.leftAfter(until))] : []),
      ]);
      return showDone(`${rental.name} ${until ? "was your home then" : "is your home now"}`, step);
    }
    case "otherHome": {
      const home = await pickHome(homes);
      if (!home) return;
      const step = await saveMovedInto(home, from);
      const isOver = until ?? home.until;
      return showDone(`${home.name} ${isOver ? "was your main home then" : "is your main home now"}`, step);
    }
    case "notMine": {
      const step = await saveMovedInto("notMine", from);
      const left = homes.find(
        ({ id, use }) => use === "main" && store.homes.some((it) => it.id === id && it.use !== use),
      );
      if (left) showDone(`${left.name} is a second home now`, step);
    }
  }
}

/** The day before the next move, when one of long ago is entered. */
const lastDayThere = (move: Temporal.PlainDate): Temporal.PlainDate | undefined =>
  CorvaneStore.instance.taxAddresses
    .findLast(({ from }) => Temporal.PlainDate.compare(from, move) > 0)
    ?.from.subtract({ days: 1 });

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
