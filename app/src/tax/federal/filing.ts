import type { FilingStatus, TaxYear } from "../../models/index.ts";
import { TaxRules } from "../years/tax_rules.ts";
import type { FederalFacts } from "./federal_facts.ts";
import { type FederalInput, inputKey } from "./federal_input.ts";

/** The facts of a return, with what every step of it asks for. */
export interface Filing extends FederalFacts {
  readonly rules: TaxRules;
  readonly status: FilingStatus;
  /** Whose brackets and standard deduction hold: a surviving spouse has those of a couple. */
  readonly taxedAs: FilingStatus;
  /** A typed amount; 0 when there is none. */
  readonly entered: (input: FederalInput) => number;
}

export function filingOf(facts: FederalFacts): Filing {
  const { taxYear, year } = facts;
  return {
    ...facts,
    rules: TaxRules.forYear(year),
    status: taxYear?.status ?? "single",
    taxedAs: taxYear?.taxedAs ?? "single",
    entered: (input) => taxYear?.amount(inputKey(input)) ?? 0,
  };
}

/** Among a year's amounts: 1 when a child lives here whom the other parent names, so that it is no dependent. */
export const namedElsewhereKey = "child.namedElsewhere";

export const isNamedElsewhere = (taxYear: TaxYear | undefined) => taxYear?.amount(namedElsewhereKey) === 1;
