import { value } from "../../models/index.ts";
import type { StateRules } from "../years/state_rules.ts";
import type { Adjustment, Adjustments } from "./state_adjustments.ts";
import type { IncomeEntry, IncomeKind } from "./state_income.ts";

/** One worked line of a state's return; a negative amount is taken off. */
export interface StateLine {
  readonly label: string;
  readonly amount: number;
  readonly note: string | undefined;
  /** Whether it tells a part of a line above, and so is no part of the sum. */
  readonly within?: boolean;
}

export const stateLine = (amount: number, label: string, note?: string): StateLine => ({
  label,
  amount: amount + 0, // turns -0 into 0
  note,
});

/** The figures that a state's forms ask for. */
export class StateWorking extends value<
  Adjustments & {
    /** The federal one. */
    agi: number;
    children: number;
    childDeduction: number;
    /** Before the state's share of it is taken, where the method takes one. */
    deduction: number;
    itemized: boolean;
    dependentExemption: number;
    gainExclusion: number;
    /** State income tax within the federal deduction, which the state adds back. */
    stateTaxAddback: number;
    /** The federal figure with which the return of a full year begins. */
    startingIncome: number;
    /** Before the deduction. */
    stateIncome: number;
    /** The share that the method applies: of days, of income, or of the deduction. */
    ratio: number;
    taxable: number;
    income: readonly IncomeEntry[];
    federalAdjustments: number;
    adjustmentsHere: number;
    /** What was received while living elsewhere, and is taken out. */
    incomeElsewhere: number;
  }
>() {
  incomeOf(kind: IncomeKind): IncomeEntry | undefined {
    return this.income.find((entry) => entry.kind === kind);
  }

  addition(id: string): Adjustment | undefined {
    return this.additions.find((addition) => addition.id === id);
  }

  subtraction(id: string): Adjustment | undefined {
    return this.subtractions.find((subtraction) => subtraction.id === id);
  }
}

/** The figures of which most methods have no use. */
export const noWorking = {
  children: 0,
  childDeduction: 0,
  dependentExemption: 0,
  gainExclusion: 0,
  stateTaxAddback: 0,
  startingIncome: 0,
  federalAdjustments: 0,
  adjustmentsHere: 0,
  incomeElsewhere: 0,
} as const;

/** What a method makes of a state's year. */
export interface StateResult {
  readonly lines: readonly StateLine[];
  /** Before the credit. */
  readonly tax: number;
  /** What the tax was measured by, before deductions. */
  readonly taxedIncome: number;
  readonly working: StateWorking | undefined;
}

/** One state's worked-out return. */
export class StateReturn extends value<
  StateResult & {
    /** For tax paid to other states. */
    credit: number;
    /** Those of `lines` that tell of it. */
    creditLines: readonly StateLine[];
    state: string;
    /** Undefined for a state whose tax isn't worked out here. */
    rules: StateRules | undefined;
    year: number;
    residentDays: number;
    yearDays: number;
    withheld: number;
    estimated: number;
    /** Income from the state while living elsewhere, where the state taxes it. */
    sourcedAway: number;
    /** The first and the last day of living there. */
    residentFrom: Temporal.PlainDate | undefined;
    residentUntil: Temporal.PlainDate | undefined;
  }
>() {
  get kind(): "Nonresident" | "Part-year resident" | "Resident" {
    if (this.residentDays < 1) return "Nonresident";
    return this.partYear ? "Part-year resident" : "Resident";
  }

  /** Negative when tax is owed. */
  get refund(): number {
    return this.withheld + this.estimated - (this.tax - this.credit);
  }

  get partYear(): boolean {
    return this.residentDays >= 1 && this.residentDays < this.yearDays;
  }
}
