import type { FilingStatus } from "../../models/index.ts";
import type { ByStatus } from "./by_status.ts";

/**
 * How a state taxes who lives there for a part of the year or not at all: on the income received while
 * living there, or on its share of the tax of a full year.
 */
export type StateMethod = "residentIncome" | "ratio";

/**
 * Which deduction a state allows: the larger of its own standard one and its itemized one, that of the
 * federal return, or its own standard one alone.
 */
export type StateDeduction = "ownOrItemized" | "federal" | "own";

/** What each child takes off the income, for incomes up to `agiUpTo`. */
export interface ChildDeductionRow {
  readonly agiUpTo: number;
  readonly perChild: number;
}

/** The figures of one state for one tax year. */
export interface StateFigures {
  readonly code: string;
  readonly name: string;
  readonly form: string;
  readonly method: StateMethod;
  /** Where each bracket but the last ends; none for a flat tax. */
  readonly brackets: readonly number[];
  /** One more than `brackets`. */
  readonly rates: readonly number[];
  readonly standardDeduction: ByStatus;
  readonly deduction: StateDeduction;
  /**
   * How much of the federal standard deduction the state leaves out, as it has kept an older federal law. The
   * deductions that came with that part, such as for seniors and overtime, aren't allowed either.
   */
  readonly standardDeductionNotAllowed?: ByStatus;
  /** How much mortgage interest and property tax count together in the state's own itemized deduction. */
  readonly homeItemizedCap?: number;
  /** How much property tax counts in that, or in the federal one; half as much for separate filers. */
  readonly propertyTaxCap?: number;
  /** Between these incomes the standard deduction shrinks to nothing. */
  readonly deductionPhaseFromAgi?: ByStatus;
  readonly deductionGoneAtAgi?: ByStatus;
  /** What it has shrunk by is rounded down to a multiple of this; 0 leaves it as it is. */
  readonly deductionPhaseRoundDownTo: number;
  readonly dependentExemption: number;
  /** Rows by rising income. */
  readonly childDeduction?: { readonly [S in FilingStatus]: readonly ChildDeductionRow[] };
  /** The share of a net long-term gain that isn't taxed. */
  readonly longTermGainExclusion: number;
  /** Whether interest from bonds of other states is income here. */
  readonly taxesOtherStatesBonds: boolean;
  /** False when the state has yet to publish its figures of the year. */
  readonly published: boolean;
}
