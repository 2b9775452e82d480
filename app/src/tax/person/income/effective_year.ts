import { sumMoney } from "platform";
import { TaxYear } from "../../../models/index.ts";
import { type FederalInput, inputKey } from "../../federal/federal_input.ts";
import { withAnswers } from "../filing_answers.ts";
import { ofWholeYear } from "../of_year.ts";
import { homeTotals, homeYears } from "../property/home_years.ts";
import { paymentsAnswered } from "../returns/office_payments.ts";
import type { TaxPerson } from "../tax_person.ts";
import { dividendsOf, type IncomeForm, incomeForms, interestOf, salesResultOf } from "./income_forms.ts";

/**
 * What was typed for the year, completed with who files, the income on the 1099s, the deductions for homes, and the
 * payments to tax offices. It is never stored.
 */
export const effectiveYear = ofWholeYear((person, year): TaxYear => {
  const stored = person.taxYears.get(year);
  const forms = incomeForms(person, year).filter(isKnown);
  const hasHomes = homeYears(person, year).length > 0;
  const paid = paidToOffices(person, year);
  const base = stored ?? new TaxYear({ year, amounts: {}, updatedAt: person.today.toPlainDateTime() });
  const answered = withAnswers(base, person.taxYears);
  if (forms.length === 0 && !hasHomes && Object.keys(paid).length === 0) return answered;

  const withTyped = (input: FederalInput, amounts: readonly (number | undefined)[]) => {
    const key = inputKey(input);
    return { [key]: sumMoney([stored?.amount(key), ...amounts], (amount) => amount) };
  };
  const homes = homeTotals(person, year);
  return answered.copyWith({
    amounts: {
      ...answered.amounts,
      ...withTyped("interest", forms.map(interestOf)),
      ...withTyped("ordinaryDividends", forms.map(dividendsOf)),
      ...withTyped(
        "qualifiedDividends",
        forms.map(({ typed }) => typed.qdiv),
      ),
      ...withTyped(
        "usInterest",
        forms.map(({ typed }) => typed.usInt),
      ),
      ...withTyped(
        "muniInterest",
        forms.flatMap(({ typed }) => [typed.freeInt, typed.freeDiv]),
      ),
      ...withTyped(
        "ownMuniInterest",
        forms.flatMap(({ typed }) => [typed.ownInt, typed.ownDiv]),
      ),
      ...withTyped("capitalGains", [...forms.map(shortTermOf), ...forms.map(longTermOf)]),
      ...withTyped("longTermGains", forms.map(longTermOf)),
      ...(hasHomes && {
        ...withTyped("mortgageInterest", [homes.interest]),
        ...withTyped("propertyTax", [homes.tax]),
      }),
      ...paid,
    },
  });
});

/** What was typed and what was answered may be the same money, so the larger of both counts. */
function paidToOffices(person: TaxPerson, year: number): { readonly [key: string]: number } {
  const typed = person.taxYears.get(year);
  const answered = Object.entries(paymentsAnswered(person, year));
  return Object.fromEntries(
    answered
      .map(([input, amount]) => [inputKey(input as FederalInput), amount] as const)
      .filter(([key, amount]) => amount > (typed?.amount(key) ?? 0)),
  );
}

const isKnown = ({ typed, interest, dividends, gains }: IncomeForm) =>
  Object.keys(typed).length > 0 || interest.length > 0 || dividends.length > 0 || gains !== undefined;

const shortTermOf = (form: IncomeForm) => salesResultOf(form)?.shortTerm;
/** What funds hand on of their own gains is long-term, however long the shares were held. */
const longTermOf = (form: IncomeForm) => (salesResultOf(form)?.longTerm ?? 0) + (form.typed.cgd ?? 0);
