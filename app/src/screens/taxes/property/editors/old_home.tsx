import GuestIcon from "@mui/icons-material/DoNotDisturbOnOutlined";
import HomeIcon from "@mui/icons-material/HomeOutlined";
import RentalIcon from "@mui/icons-material/KeyOutlined";
import SoldIcon from "@mui/icons-material/SellOutlined";
import { type OrvOption, pickOption } from "orv_ui";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { showDone } from "../../../../widgets/show_done.ts";
import { laneColor } from "../../profile/timeline/lane_colors.ts";
import { homesLeftOn } from "../../profile/timeline/open_places.ts";
import { pickHome } from "../../profile/timeline/pick_record.tsx";
import { editHomeEnd } from "./end_home.tsx";

type OldHome = "sold" | "rented" | "kept" | "notMine";

interface Where {
  /** Whether the page on which this began is still there. */
  readonly isShown?: () => boolean;
  /** Only a main home can be meant. */
  readonly isMain?: boolean;
}

/** Asks what became of the home that was left with a move. Without one that can be meant there is nothing to ask. */
export async function askAboutOldHome(
  move: Temporal.PlainDate,
  { isShown = () => true, isMain = false }: Where = {},
): Promise<void> {
  const homes = homesLeftOn(move).filter(({ use }) => !isMain || use === "main");
  if (homes.length === 0) return;
  const choice = await pickOption({ title: "The place you left", value: undefined, options: whatThen() });
  if (!choice || choice.value === "notMine" || !isShown()) return;
  const home = await pickHome(homes);
  if (!home) return;
  const day = move.subtract({ days: 1 });
  if (choice.value !== "kept") {
    if (isShown()) await editHomeEnd(home, { how: choice.value, day });
    return;
  }
  const store = CorvaneStore.instance;
  const lastMove = store.taxAddresses[0]?.from;
  // A move of long ago was away from what is the main home again by now.
  const back = home.use === "main" && lastMove && Temporal.PlainDate.compare(lastMove, move) > 0;
  const step = await store.editHome(home.id, (it) => {
    const left = it.leftAfter(day);
    return back ? left.movedIntoOn(lastMove) : left;
  });
  showDone(`${home.name} ${back ? "was a second home from then on" : "is a second home now"}`, step);
}

const whatThen = (): readonly OrvOption<OldHome>[] => [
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
  {
    value: "notMine",
    label: "It was not mine",
    detail: "A rented place, or someone else's",
    icon: <GuestIcon />,
  },
];
