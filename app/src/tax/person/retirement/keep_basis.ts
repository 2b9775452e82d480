import { sameMembers } from "platform";
import type { CorvaneStore } from "../../../services/corvane_store.ts";
import { federalYear } from "../returns/year_returns.ts";
import { firstTaxYear, type TaxPerson } from "../tax_person.ts";
import { keptBasisKeys, type SaverYear } from "./ira_basis.ts";

/** The bank data for which it was done. Devices that are open beside each other would else correct one another. */
let done: readonly unknown[] = [];

/**
 * Each January the bank data forgets its first year, and with it what was paid into IRAs and not deducted. So what they
 * held after tax is kept as each year ends, while it can be worked out.
 */
export async function keepBasis(person: TaxPerson, store: CorvaneStore): Promise<void> {
  const { taxpayer, transactions, balances, taxYears, firstBankYear, today } = person;
  const of = [taxpayer?.id, transactions, balances];
  if (balances.size === 0 || sameMembers(done, of)) return;
  done = of;
  const first = Math.max(firstBankYear, firstTaxYear);
  const changed = Array.from({ length: today.year - first }, (_, i) => first + 1 + i).flatMap((year) => {
    const ends = federalYear(person, year - 1)
      .retirement.savers.filter(isWorthKeeping)
      .map(({ saver, basis }) => [keptBasisKeys(saver)[0]!, basis.end] as const)
      .filter(([key, end]) => taxYears.get(year)?.amount(key) !== end);
    return ends.length > 0 ? [{ year, ends: Object.fromEntries(ends) }] : [];
  });
  if (changed.length === 0) return;
  await store.outsideUndo((it) =>
    it.together((all) =>
      changed.map(({ year, ends }) =>
        all.editTaxYear(year, (taxYear) => taxYear.copyWith({ amounts: { ...taxYear.amounts, ...ends } })),
      ),
    ),
  );
}

/** That nothing is left of what wasn't deducted has to be known, too. */
const isWorthKeeping = ({ saver, basis, contributions }: SaverYear) =>
  saver.iras.length > 0 && !basis.isMissing && (basis.end > 0 || contributions.nondeductible > 0);
