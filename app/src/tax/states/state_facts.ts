import type { TaxAddress, W2, Workplace } from "../../models/index.ts";
import type { DatedAmount } from "../dated_amount.ts";
import type { RentalFigures } from "../federal/federal_facts.ts";
import type { FederalReturn } from "../federal/federal_return.ts";
import type { SoldProperty } from "../sales/property_sale.ts";

type ByState = { readonly [state: string]: number };

/** What was typed for the state returns, and what the profile knows. */
export interface StateInputs {
  readonly usInterest: number;
  /** From bonds of other states. */
  readonly muniInterest: number;
  readonly stateTaxRefund: number;
  readonly additions: ByState;
  readonly subtractions: ByState;
  readonly estimated: ByState;
  readonly children: number;
  readonly birthDate: Temporal.PlainDate | undefined;
  /** Government pensions that North Carolina leaves untaxed. */
  readonly baileyPensions: number;
  readonly retirementWithheld: ByState;
}

/** All that the state returns of a year are worked out from. */
export interface StateFacts {
  readonly year: number;
  readonly addresses: readonly TaxAddress[];
  readonly workplaces: readonly Workplace[];
  readonly federal: FederalReturn;
  readonly inputs: StateInputs;
  /** Interest and dividends whose day is known. */
  readonly datedIncome: readonly DatedAmount[];
  readonly paydays: readonly DatedAmount[];
  readonly sales: readonly SoldProperty[];
  readonly rentals: readonly RentalFigures[];
  readonly w2s: readonly W2[];
  /** The wages paid before a move, by `moveKey`. */
  readonly wageBreaks: ReadonlyMap<string, number>;
}
