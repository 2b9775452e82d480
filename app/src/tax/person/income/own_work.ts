import type { TaxYear } from "../../../models/index.ts";

/** Below this profit nobody owes self-employment tax. */
export const leastOwnWork = 400;

/** What work of one's own left after its costs. Until that is said, all other income but a tax refund may be from it. */
export function ownWork(taxYear: TaxYear | undefined): number {
  const typed = (input: "otherIncome" | "stateTaxRefund") => taxYear?.amount(input) ?? 0;
  const others = Math.max(0, typed("otherIncome") - typed("stateTaxRefund"));
  return Math.min(taxYear?.amount("ownWork") ?? others, others);
}
