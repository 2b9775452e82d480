import type { RetirementTotals } from "../../federal/federal_facts.ts";
import type { TaxPerson } from "../tax_person.ts";

/** What a retirement year takes from the return that is being worked out. */
export interface RetirementContext {
  /** The after-tax basis of the IRAs at the end of the year before, where that year was worked out. */
  readonly basisBefore: () => number;
  /** The income by which IRA contributions are limited; none on the first pass. */
  readonly income: number | undefined;
}

export interface RetirementYear {
  /** The after-tax basis of the IRAs that goes on to the next year. */
  readonly basisEnd: number;
  readonly totals: RetirementTotals;
}

/** What went into and out of the retirement accounts, and what of it is taxed. */
export function retirementYear(
  _person: TaxPerson,
  _year: number,
  _context: RetirementContext,
): RetirementYear {
  const none = { earlyTax: 0, iraDeduction: 0, pensions: 0, stateWithheld: 0, taxable: 0, withheld: 0 };
  return { basisEnd: 0, totals: none };
}
