import type { ByStatus } from "./by_status.ts";

/**
 * Up to which incomes a year has credits and rules that aren't worked out here: they tell whom the pages name them to,
 * and change no figure.
 */
export interface CreditLimits {
  /** Of the earned income credit: with no child, one, two, and three or more. */
  readonly earnedIncome: readonly [none: number, one: number, two: number, three: number];
  /** How much later it ends for couples. */
  readonly earnedIncomeCouplesMore: number;
  /** Whoever has more income from investments gets none. */
  readonly earnedIncomeInvestments: number;
  /** Of the credit for what one saves for retirement. */
  readonly savers: ByStatus;
  /** The least standard deduction of somebody who is a dependent on another return. */
  readonly dependentDeduction: number;
}
