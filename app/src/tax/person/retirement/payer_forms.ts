import { sumMoney } from "platform";
import type { TaxYear } from "../../../models/index.ts";
import { ofYear } from "../of_year.ts";
import { payersOf } from "../payers.ts";
import { formKey, isBailey } from "./form_keys.ts";
import { pensionYears } from "./pensions.ts";

/** What a payer's 1099-R says, or will say, of the year. */
export interface PayerForm {
  readonly taxable: number;
  readonly withheld: number;
  /** Whether North Carolina leaves it untaxed. */
  readonly exempt: boolean;
}

/** Those of the pensions that the bank saw, and of the payers that were added by hand. */
export const payerForms = ofYear((from, year): readonly PayerForm[] => {
  const taxYear = from.taxYears.get(year);
  const pensions = pensionYears(from, year).map((pension) => ({
    taxable: pension.taxable ?? pension.gross ?? pension.estimatedGross,
    withheld: pension.withheld ?? pension.estimatedWithheld,
    exempt: pension.bailey,
  }));
  return [...pensions, ...payersOf(taxYear, "retirement").flatMap(({ id }) => formOf(taxYear, id))];
});

/** Nothing until its first box is known. */
function formOf(taxYear: TaxYear | undefined, id: string): readonly PayerForm[] {
  const typed = (box: string) => taxYear?.amount(formKey(id, box));
  const gross = typed("gross");
  if (gross === undefined) return [];
  return [
    {
      taxable: typed("taxable") ?? gross,
      withheld: typed("withheld") ?? 0,
      exempt: isBailey(taxYear, id),
    },
  ];
}

/** The government pensions that North Carolina leaves untaxed. */
export const baileyPensions = ofYear((from, year): number =>
  sumMoney(
    payerForms(from, year).filter(({ exempt }) => exempt),
    ({ taxable }) => taxable,
  ),
);
