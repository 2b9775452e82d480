import type { MonarchTxn } from "../../monarch/index.ts";
import type { ChargeRhythm } from "./billing_for.ts";

/**
 * The latest charge of what recurs: a merchant may also sell other things, so of all charges of the last period it is
 * the one with the smallest gap to the expected price. The charges come oldest first.
 */
export function likeliestCharge(
  charges: readonly MonarchTxn[],
  { days }: ChargeRhythm,
  gapOf: (charge: MonarchTxn) => number,
): MonarchTxn | undefined {
  const last = charges.at(-1);
  if (!last) return undefined;
  const since = Temporal.PlainDate.from(last.date)
    .subtract({ days: Math.floor(0.9 * days) })
    .toString();
  return charges
    .filter(({ date }) => date >= since)
    .reduceRight((best, charge) => (gapOf(charge) < gapOf(best) ? charge : best));
}
