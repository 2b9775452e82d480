import { sumMoney } from "platform";
import { ofYear } from "../of_year.ts";
import { payersOf } from "../payers.ts";
import type { TaxPerson } from "../tax_person.ts";
import { formKey, planOf } from "./form_keys.ts";
import { pensionYears } from "./pensions.ts";

/** What a payer's 1099-R says, or will say, of the year. */
export interface PayerForm {
  readonly taxable: number;
  readonly withheld: number;
  /** Whether North Carolina leaves it untaxed. */
  readonly exempt: boolean;
}

/** Those of the pensions that the bank saw, and of the payers that were added by hand. */
export const payerForms = ofYear((person, year): readonly PayerForm[] => {
  const pensions = pensionYears(person, year).map((pension) => ({
    taxable: pension.taxable ?? pension.gross ?? pension.estimatedGross,
    withheld: pension.withheld ?? pension.estimatedWithheld,
    exempt: pension.bailey,
  }));
  const payers = payersOf(person.taxYears.get(year), "retirement");
  return [...pensions, ...payers.flatMap(({ id }) => formOf(person, year, id))];
});

/** Nothing until its first box is known. */
function formOf(person: TaxPerson, year: number, id: string): readonly PayerForm[] {
  const typed = (box: string) => person.taxYears.get(year)?.amount(formKey(id, box));
  const gross = typed("gross");
  if (gross === undefined) return [];
  return [
    {
      taxable: typed("taxable") ?? gross,
      withheld: typed("withheld") ?? 0,
      exempt: planOf(person, year, id)?.isBailey ?? false,
    },
  ];
}

/** The government pensions that North Carolina leaves untaxed. */
export const baileyPensions = ofYear((person, year): number =>
  sumMoney(
    payerForms(person, year).filter(({ exempt }) => exempt),
    ({ taxable }) => taxable,
  ),
);
