import StarIcon from "@mui/icons-material/StarRounded";
import { groupBy } from "platform";
import type { TravelAccount } from "../../models/index.ts";
import type { StickySection } from "../../widgets/sticky_sections.tsx";
import { travelKinds } from "./travel_kinds.tsx";
import { TravelTile } from "./travel_tile.tsx";

/** Favorites have a section of their own; the other accounts stand under their kind. */
const looks = { favorites: { title: "Favorites", icon: <StarIcon /> }, ...travelKinds };
export type TravelSection = keyof typeof looks;

/** Those of the sections that have accounts, in the given order. */
export function travelSections(
  accounts: readonly TravelAccount[],
  keys: readonly TravelSection[],
): StickySection<TravelSection>[] {
  const groups = groupBy(accounts, ({ favorite, kind }) => (favorite ? "favorites" : kind));
  return keys.flatMap((key) => {
    const group = groups.get(key);
    if (!group) return [];
    const { title, icon } = looks[key];
    const rows = group.map((account) => <TravelTile key={account.id} account={account} />);
    return [{ key, leading: icon, title, count: group.length, rows }];
  });
}
