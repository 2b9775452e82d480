import { sum } from "platform";
import type { DatedAmount } from "../dated_amount.ts";
import { oldestFirst } from "../in_order.ts";

/** A contribution to an IRA. */
export interface Contribution extends DatedAmount {
  readonly id: string;
  /** The tax year for which it counts; undefined while that is undecided. */
  readonly year: number | undefined;
}

/**
 * A deposit made before mid-April can count for that year or the one before. This gives, by id, the year of
 * each undecided one for which the limits leave only one of the two.
 */
export function forcedContributionYears(
  contributions: readonly Contribution[],
  limitOf: (year: number) => number,
): ReadonlyMap<string, number> {
  const forced = new Map<string, number>();
  const yearFor = ({ id, year }: Contribution) => year ?? forced.get(id);
  const roomIn = (year: number) =>
    limitOf(year) - sum(contributions, (it) => (yearFor(it) === year ? it.amount : 0));

  const undecided = oldestFirst(contributions.filter(({ year }) => year === undefined));
  for (const { id, date, amount } of undecided) {
    const year = Number(date.slice(0, 4));
    const isLater = (it: Contribution) =>
      it.date > date && it.date.startsWith(`${year}-`) && !forced.has(it.id);
    const later = sum(undecided.filter(isLater), (it) => it.amount);
    if (amount > roomIn(year - 1) + tolerance) forced.set(id, year);
    else if (amount + later > roomIn(year) + tolerance) forced.set(id, year - 1);
  }
  return forced;
}

/** A dollar, since statements round. */
const tolerance = 1;
