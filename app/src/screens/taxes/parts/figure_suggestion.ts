import { MonarchExpenses } from "../../../insights/index.ts";
import type { FederalInput } from "../../../tax/index.ts";
import { ofYear, paymentsSeen, ssaYear, type TaxPerson } from "../../../tax/person/index.ts";

/** Says in a year's `leftOut` that its Medicare premiums don't count as medical expenses. */
const withoutMedicare = "medical:medicare";

/** What medical care cost, as far as it can be deducted: without what a health savings account has paid. */
const medicalPaid = ofYear((from, year): number => new MonarchExpenses(from).paidIn(year));

/** What the bank data says about an amount that is typed. It counts only once the user has taken it. */
export function figureSuggestion(person: TaxPerson, year: number, input: FederalInput): number | undefined {
  return input === "medical" ? medicalCosts(person, year) : paymentsSeen(person, year)[input];
}

function medicalCosts(person: TaxPerson, year: number): number {
  const { partB, partD } = ssaYear(person, year).form;
  const premiums = person.taxYears.get(year)?.leftOutSet.has(withoutMedicare) ? 0 : partB + partD;
  return medicalPaid(person, year) + premiums;
}
