import { plural, roundHalfAway } from "platform";
import { ownerPickLabel } from "../../widgets/monarch/account/owner_pick_label.ts";

type Names = ReadonlyMap<string, string>;

export const cardLinksText = (linked: number, accounts: number): string =>
  accounts === 0
    ? "Monarch has no credit cards"
    : `${linked} of ${accounts} Monarch credit cards linked to a Corvane card`;

export const ownersText = (choices: Names, filter: ReadonlySet<string>): string =>
  [...filter].some((id) => choices.has(id))
    ? `Showing ${ownerPickLabel(choices, filter)} across the app`
    : "Showing everyone across the app";

/** How much of each business is the user's; the shares are in percent. */
export function sharesText(choices: Names, shares: ReadonlyMap<string, number>): string {
  const parts = [...choices].flatMap(([id, name]) => {
    const percent = shares.get(id);
    return percent === undefined ? [] : `${name} ${roundHalfAway(percent)}%`;
  });
  return parts.length > 0
    ? `${parts.join(", ")} — counted in net worth at that share`
    : `You own all of ${plural(choices.size, "business", "businesses")}`;
}
