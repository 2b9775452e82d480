import type { TaxYear } from "../../../models/index.ts";
import { type FederalInput, inputKey } from "../../federal/federal_input.ts";
import type { StateInputs } from "../../states/state_facts.ts";
import { effectiveYear } from "../income/effective_year.ts";
import { baileyPensions } from "../retirement/payer_forms.ts";
import { retirementIncome } from "../retirement/retirement_income.ts";
import type { RetirementYear } from "../retirement/retirement_year.ts";
import { stateWithheld } from "../retirement/state_withheld.ts";
import type { TaxPerson } from "../tax_person.ts";

/** What was typed for the state returns. */
export function stateInputsOf(person: TaxPerson, year: number, retirement: RetirementYear): StateInputs {
  const taxYear = effectiveYear(person, year);
  const typed = typedIn(taxYear);
  return {
    usInterest: typed("usInterest"),
    muniInterest: Math.max(0, typed("muniInterest") - typed("ownMuniInterest")),
    stateTaxRefund: typed("stateTaxRefund"),
    additions: { NC: typed("ncAdditions"), DC: typed("dcAdditions"), SC: typed("scAdditions") },
    subtractions: { NC: typed("ncDeductions"), DC: typed("dcSubtractions"), SC: typed("scSubtractions") },
    estimated: { NC: typed("ncEstimated"), DC: typed("dcEstimated"), SC: typed("scEstimated") },
    children: taxYear.children,
    baileyPensions: baileyPensions(person, year),
    retirementIncome: retirementIncome(person, year, retirement),
    retirementWithheld: stateWithheld(person, year),
  };
}

const typedIn = (taxYear: TaxYear) => (member: FederalInput) => taxYear.amount(inputKey(member)) ?? 0;
