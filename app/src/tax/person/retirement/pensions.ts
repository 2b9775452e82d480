import { type PensionDeposits, PensionYear, pensionsIn } from "../../worksheets/pensions.ts";
import { ofYear } from "../of_year.ts";
import { formKey, isBailey, planOf } from "./form_keys.ts";
import { sizeOf } from "./movement.ts";
import { movements } from "./movements.ts";
import { isPlan, retirementAccounts } from "./retirement_accounts.ts";

const deposits = ofYear((from, year): readonly PensionDeposits[] =>
  pensionsIn({
    transactions: from.payments,
    year,
    isTransfer: ({ categoryId }) => from.categories.get(categoryId ?? "")?.groupType === "transfer",
    retirementAccounts: new Set(retirementAccounts(from).map(({ account }) => account.id)),
    withdrawn: movements(from)
      .filter(({ txn, flow }) => txn.amount < 0 && flow === "distribution")
      .map((it) => ({
        amount: sizeOf(it),
        date: it.txn.date,
        shareSent: isPlan(it.of.kind) ? 0.8 : 0.9,
      })),
  }),
);

/** The pensions that reached the bank, by payer, without those that the user says are none. */
export const pensionYears = ofYear((from, year): readonly PensionYear[] => {
  const taxYear = from.taxYears.get(year);
  const leftOut = taxYear?.leftOutSet;
  return deposits(from, year)
    .filter(({ id }) => !leftOut?.has(notPensionKey(id)))
    .map((payer) => {
      const typed = (box: string) => taxYear?.amount(formKey(payer.id, box));
      return new PensionYear({
        ...payer,
        monthly: typed("monthly"),
        monthlyFed: typed("monthlyFed") ?? 0,
        monthlyState: typed("monthlyState") ?? 0,
        gross: typed("gross"),
        taxable: typed("taxable"),
        withheld: typed("withheld"),
        plan: planOf(taxYear, payer.id) ?? "none",
        bailey: isBailey(taxYear, payer.id),
      });
    });
});

/** Says in a year's `leftOut` that a payer's deposits are no pension. */
export const notPensionKey = (payerId: string) => `pension:${payerId}`;
