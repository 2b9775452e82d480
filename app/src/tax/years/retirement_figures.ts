import type { ByStatus } from "./by_status.ts";

/** The modified income over which a limit shrinks to nothing. */
export interface PhaseOutRange {
  readonly from: number;
  readonly to: number;
}

/** The limits of one tax year for retirement savings. */
export interface RetirementFigures {
  readonly year: number;
  /** What goes into a 401(k) and its like at most. */
  readonly electiveDeferral: number;
  /** That much more from `catchUpAge`. */
  readonly deferralCatchUp: number;
  /** That much more at the ages from `largerCatchUpFrom` to `largerCatchUpTo`, where the year has it. */
  readonly deferralCatchUpLarger?: number;
  readonly catchUpAge: number;
  readonly largerCatchUpFrom: number;
  readonly largerCatchUpTo: number;
  readonly ira: number;
  /** That much more from `catchUpAge`. */
  readonly iraCatchUp: number;
  /** For people with a retirement plan at work. */
  readonly iraDeductionPhaseOutCovered: ByStatus<PhaseOutRange>;
  /** For those of a couple whose spouse alone has one. */
  readonly iraDeductionPhaseOutSpouseCovered: PhaseOutRange;
  readonly rothIraPhaseOut: ByStatus<PhaseOutRange>;
  /** A limit that has shrunk is rounded up to a multiple of this. */
  readonly phaseOutRounding: number;
  /** What is left of a limit is at least this. */
  readonly phaseOutMinimum: number;
  readonly earlyWithdrawalTaxRate: number;
  /** Out of a SIMPLE IRA in its first two years. */
  readonly earlySimpleIraTaxRate: number;
  readonly earlyWithdrawalBeforeAge: number;
  /** From which age money has to be withdrawn every year, by year of birth, the latest first. */
  readonly rmdStartAges: readonly { readonly age: number; readonly bornFrom: number }[];
  /** The first year in which the ten-year rule asks for yearly withdrawals, too. */
  readonly tenYearRuleYearlyFrom: number;
  /** By age, what an owner's balance is divided by. */
  readonly uniformLifetime: AgeTable;
  /** By age, the years that an heir is expected to live. */
  readonly singleLife: AgeTable;
}

/** A value for each age from the first on. */
export interface AgeTable {
  readonly firstAge: number;
  readonly values: readonly number[];
}
