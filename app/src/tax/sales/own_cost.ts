import { type Ownership, ownPercent } from "../../models/index.ts";

interface Spent {
  /** What the whole property cost, or work on it. */
  readonly amount: number;
  /** None for what it cost at first. */
  readonly on?: Temporal.PlainDate;
}

/**
 * What an owner's part of a property has cost them by the end. What was spent on it counts by the part that was theirs
 * then. A part that was bought later cost what was paid for it; one from a spouse, or in a divorce, keeps its old cost.
 */
export function ownCost(
  { ownershipPercent, earlierOwners = [] }: Ownership,
  spent: readonly Spent[],
): number {
  const times = [...earlierOwners, { ownershipPercent }];
  let [share, whole, cost] = [0, 0, 0];
  let from = "";
  for (const [i, time] of times.entries()) {
    const paid = earlierOwners[i - 1]?.paid;
    const until = earlierOwners[i]?.until.toString() ?? "9999";
    const next = ownPercent(time) / 100;
    if (next < share) cost *= next / share;
    else if (i > 0 && next > share) cost += paid ?? (next - share) * whole;
    share = next;
    for (const { amount, on } of spent) {
      const day = on?.toString() ?? "0";
      if (day <= from || day > until) continue;
      whole += amount;
      cost += share * amount;
    }
    from = until;
  }
  return cost;
}
