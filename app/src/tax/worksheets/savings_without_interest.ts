import { type MonarchAccount, type MonarchSnapshot, type MonarchTxn, TxnIndex } from "../../monarch/index.ts";

/** Accounts that should pay interest, by their kind and name. */
const savings = /saving|\bcd\b|certificate|money.?market|cash.?management|treasury/i;

/** The bank accounts that ought to have paid interest in a year, and show none. */
export function savingsWithoutInterest(from: {
  /** The taxpayer's, as the transactions. */
  readonly accounts: readonly MonarchAccount[];
  /** By account, the oldest first. */
  readonly history: ReadonlyMap<string, readonly MonarchSnapshot[]>;
  readonly transactions: readonly MonarchTxn[];
  /** The ids of the accounts that show interest or dividends in the year. */
  readonly withIncome: ReadonlySet<string>;
  readonly year: number;
}): readonly MonarchAccount[] {
  const { accounts, history, transactions, withIncome, year } = from;
  const index = TxnIndex.of(transactions);
  return accounts.filter((account) => {
    const { id, name, subtype = "", type, closed, isAsset, businessId } = account;
    if (!isAsset || type !== "depository" || businessId !== undefined || withIncome.has(id)) return false;
    if (!savings.test(`${subtype} ${name}`)) return false;
    const days = index.ofAccount(id).map(({ date }) => date);
    if (closed && !days.some((day) => day.startsWith(`${year}-`))) return false;
    return existedIn(year, days, history.get(id) ?? [], closed);
  });
}

/** Banks report the interest of a year in January, so that a first sign of the account by then will do. */
function existedIn(
  year: number,
  days: readonly string[],
  history: readonly MonarchSnapshot[],
  closed: boolean,
): boolean {
  const signs = [...days, ...history.slice(0, 1).map(({ date }) => date)].sort();
  if (signs.length === 0) return !closed;
  if (signs[0]! > `${year + 1}-01-31`) return false;
  const balances = history.filter(({ date }) => date.startsWith(`${year}-`));
  return balances.length === 0 || balances.some(({ balance }) => balance > 0.5);
}
