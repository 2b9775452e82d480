import type { MonarchAccount } from "../../../monarch/index.ts";
import { savingsWithoutInterest } from "../../worksheets/savings_without_interest.ts";
import { ofYear } from "../of_year.ts";
import { type AccountIncome, incomeByAccount, isTaxFree } from "./income_by_account.ts";
import { isDismissed } from "./income_forms.ts";
import { brokerageYears } from "./sales_by_account.ts";

export type AccountEntry = Pick<AccountIncome, "id" | "account">;

/** The accounts of which a 1099 may come. */
export interface AccountsToCheck {
  /** Those with income, then savings without any, then brokerages that had nothing but sales. */
  readonly entries: readonly AccountEntry[];
  readonly quiet: ReadonlySet<string>;
  readonly brokerages: ReadonlySet<string>;
  readonly dismissed: readonly MonarchAccount[];
}

export const accountsToCheck = ofYear((from, year): AccountsToCheck => {
  const { accounts, balances: history, transactions } = from;
  const incomes = incomeByAccount(from, year);
  const withIncome = new Set(incomes.map(({ id }) => id));
  const savings = savingsWithoutInterest({ accounts, history, transactions, withIncome, year });
  const quiet = savings.filter((account) => !isTaxFree(from, account));
  const brokerages = brokerageYears(from, year).map(({ account }) => account);
  const isAsked = ({ id }: MonarchAccount) => !isDismissed(from, id);
  const others = [...quiet, ...brokerages].filter(
    (account) => isAsked(account) && !withIncome.has(account.id),
  );
  const idsOf = (list: readonly MonarchAccount[]) => new Set(list.filter(isAsked).map(({ id }) => id));
  return {
    entries: [...incomes, ...others.map((account) => ({ id: account.id, account }))],
    quiet: idsOf(quiet),
    brokerages: idsOf(brokerages),
    dismissed: [...brokerages, ...quiet].filter((account) => !isAsked(account)),
  };
});
