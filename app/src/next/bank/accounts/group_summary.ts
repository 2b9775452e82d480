import type { AccountGroup } from "../../../models/index.ts";
import { isDollars, moneyIn } from "../feed/money_in.ts";
import type { GroupItem } from "./group_items.ts";

/** What a group's items that are over are called: "2 sold". */
export const endedWord = (group: AccountGroup): string => (group === "realEstate" ? "sold" : "closed");

/** "3 open · 1 closed" */
export function countLine(group: AccountGroup, items: readonly GroupItem[]): string {
  const ended = items.filter(({ hasEnded }) => hasEnded).length;
  const open = items.length - ended;
  const texts = [open === 0 ? "None open" : `${open} open`, ended > 0 && `${ended} ${endedWord(group)}`];
  return texts.filter(Boolean).join(" · ");
}

/** What the open accounts hold or owe, in dollars. What houses cost adds up to nothing that somebody has. */
export function totalOf(group: AccountGroup, items: readonly GroupItem[]): string | undefined {
  const counted = items.flatMap(({ cents, currency, hasEnded }) =>
    cents === undefined || hasEnded || !isDollars(currency) ? [] : cents,
  );
  if (group === "realEstate" || counted.length === 0) return undefined;
  return moneyIn(
    counted.reduce((total, cents) => total + cents, 0),
    undefined,
  );
}
