import type { RentalProperty, TaxYear, W2 } from "../../models/index.ts";
import type { SoldProperty } from "../sales/property_sale.ts";

/** What a return reads of a rental's year. */
export interface RentalFigures {
  readonly property: RentalProperty;
  readonly rents: number;
  readonly expenses: number;
  readonly improvements: readonly { readonly basis: number }[];
  /** Whether it counts as a business for the qualified business income deduction. */
  readonly qbiBusiness: boolean | undefined;
}

/** What the year's withdrawals and contributions come to. */
export interface RetirementTotals {
  /** The additional tax on early withdrawals. */
  readonly earlyTax: number;
  readonly iraDeduction: number;
  /** The part of `taxable` that is pensions and annuities. */
  readonly pensions: number;
  readonly stateWithheld: number;
  readonly taxable: number;
  readonly withheld: number;
}

/** What the employers of one person, none knowing of the others, took or put away beyond a year's limits. */
export interface OverLimits {
  readonly socialSecurityTax: number;
  /** What went into plans at work before tax. It is income after all. */
  readonly deferrals: number;
}

/** All that a federal return is worked out from. */
export interface FederalFacts {
  readonly year: number;
  readonly birthDate: Temporal.PlainDate | undefined;
  /** Read on joint returns alone. */
  readonly spouseBirthDate: Temporal.PlainDate | undefined;
  /** Its amounts are read by the keys of `FederalInput`. */
  readonly taxYear: TaxYear | undefined;
  readonly w2s: readonly W2[];
  readonly overLimits: OverLimits;
  /** Whether a year without a W-2 deserves a warning. */
  readonly expectsW2: boolean;
  /** One for each rental that was in service in the year. */
  readonly rentals: readonly RentalFigures[];
  readonly sales: readonly SoldProperty[];
  readonly retirement: RetirementTotals;
  readonly socialSecurity: { readonly net: number; readonly withheld: number } | undefined;
}
