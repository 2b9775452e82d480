import GuestIcon from "@mui/icons-material/DoNotDisturbOnOutlined";
import HomeIcon from "@mui/icons-material/HomeOutlined";
import RentalIcon from "@mui/icons-material/KeyOutlined";
import SoldIcon from "@mui/icons-material/SellOutlined";
import { type OrvOption, pickOption } from "orv_ui";
import type { PersonalHome } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { movedInto, movedOutOf, type Place } from "../../../../tax/person/index.ts";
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
  if (!choice || !isShown()) return;
  if (choice.value === "notMine") return void (await saveMainTimes(movedOutOf("notMine", ...at(move))));
  const isKept = choice.value === "kept";
  const home = await pickHome(isKept ? homes : homes.filter(({ until }) => !until));
  if (!home) return;
  if (choice.value !== "kept") {
    const day = move.subtract({ days: 1 });
    if (isShown()) await editHomeEnd(home, { how: choice.value, day });
    return;
  }
  const step = await saveMainTimes(movedOutOf(home, ...at(move)));
  const isBack = CorvaneStore.instance.homes.find(({ id }) => id === home.id)?.use === "main";
  const since = isBack ? "was left then, and is your main home again by now" : "is a second home now";
  showDone(`${home.name} ${home.until ? "was left then" : since}`, step);
}

/** Says where one lived from a move on. */
export const saveMovedInto = (place: Place, move: Temporal.PlainDate) =>
  saveMainTimes(movedInto(place, ...at(move)));

/** What tells for how long one lived somewhere: all homes, and all moves. */
function at(move: Temporal.PlainDate) {
  const { homes, taxAddresses } = CorvaneStore.instance;
  return [move, homes, taxAddresses.map(({ from }) => from)] as const;
}

const saveMainTimes = (homes: readonly PersonalHome[]) =>
  CorvaneStore.instance.together((store) =>
    homes.map(({ id, mainTimes }) => store.editHome(id, (home) => home.withMainTimes(mainTimes))),
  );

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
