import { sum } from "platform";
import type { SaleLot } from "../../../models/index.ts";
import {
  bucketOf,
  type MonarchAccount,
  type MonarchCategory,
  type MonarchTxn,
  type NetWorthBucket,
  TxnIndex,
} from "../../../monarch/index.ts";
import type { DatedAmount } from "../../dated_amount.ts";
import { gainTotals } from "../../sales/sale_lots.ts";
import { ofYear } from "../of_year.ts";
import { isTaxFree } from "./income_by_account.ts";

/** An account whose broker sends a 1099-B, with what looks like a sale in it. */
export interface BrokerageYear {
  readonly account: MonarchAccount;
  readonly sales: readonly MonarchTxn[];
}

const mayInvest: ReadonlySet<NetWorthBucket> = new Set(["investments", "retirement"]);

/** The brokerage accounts that were in use in the year, also those that were dismissed. */
export const brokerageYears = ofYear((from, year): readonly BrokerageYear[] => {
  const { accounts, transactions, categories } = from;
  const index = TxnIndex.of(transactions);
  const isOfYear = ({ date }: MonarchTxn) => date.startsWith(`${year}-`);
  return accounts
    .filter((account) => account.isAsset && mayInvest.has(bucketOf(account)) && !isTaxFree(from, account))
    .map((account) => ({ account, txns: index.ofAccount(account.id).filter(isOfYear) }))
    .filter(({ account, txns }) => !account.closed || txns.length > 0)
    .map(({ account, txns }) => ({ account, sales: txns.filter((txn) => isSale(txn, categories)) }));
});

function isSale(txn: MonarchTxn, categories: ReadonlyMap<string, MonarchCategory>): boolean {
  const { hidden, amount, text, categoryId = "" } = txn;
  if (hidden || amount === 0 || /purchase|reinvest|\bbought\b|\bbuy\b/i.test(text)) return false;
  if (/\bsale of\b|\bsold\b|\bsell\b|\bredemption\b/i.test(text)) return true;
  return amount < 0 && categories.get(categoryId)?.groupType === "transfer";
}

/** What sales brought in beyond their cost. */
export interface Gains {
  /** The gain or loss of each sale, on its day. */
  readonly dated: readonly DatedAmount[];
  readonly longTerm: number;
  readonly shortTerm: number;
}

/** Undefined until the cost and the purchase of every sale are known. */
export function gainsOf(
  sales: readonly MonarchTxn[],
  saleLots: ReadonlyMap<string, SaleLot>,
): Gains | undefined {
  const sold = sales.map(({ id, amount, date }) => ({
    lot: saleLots.get(id),
    proceeds: Math.abs(amount),
    date,
  }));
  if (sold.length === 0 || sold.some(({ lot }) => !lot)) return undefined;
  const lots = sold.map(({ lot, proceeds, date }) => ({
    acquired: lot!.acquired,
    basis: lot!.basis,
    proceeds,
    sold: Temporal.PlainDate.from(date),
  }));
  const { longTerm, shortTerm } = gainTotals(lots);
  const dated = lots.map(({ proceeds, basis, sold }) => ({
    amount: proceeds - basis,
    date: sold.toString(),
  }));
  return { dated, longTerm, shortTerm };
}

export const bothGains = (all: readonly Gains[]): Gains => ({
  dated: all.flatMap(({ dated }) => dated),
  longTerm: sum(all, ({ longTerm }) => longTerm),
  shortTerm: sum(all, ({ shortTerm }) => shortTerm),
});
