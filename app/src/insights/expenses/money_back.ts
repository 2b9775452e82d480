import { groupBy } from "platform";
import type { MonarchTxn } from "../../monarch/index.ts";
import { daysApart, isSameAmount } from "./is_near.ts";

/** Money that came back from a health savings account. */
export interface MoneyBack {
  /** What is shown of it: where it arrived, if the user wants to see that account. */
  readonly txn: MonarchTxn;
  /** All transactions of the same money. It may have been written down by any of them. */
  readonly ids: readonly string[];
}

/** Money that is seen both leaving the one account and arriving at the other is the same. */
export function moneyBackIn(
  refunds: readonly MonarchTxn[],
  isShown: (txn: MonarchTxn) => boolean,
): readonly MoneyBack[] {
  const arrived = refunds.filter((txn) => txn.amount > 0);
  const taken = new Set<MonarchTxn>();
  const arrivalOf = (txn: MonarchTxn) => {
    if (txn.amount > 0) return txn;
    const near = arrived.filter((other) => isTwin(other, txn));
    const arrival = near.find((other) => !taken.has(other)) ?? near[0] ?? txn;
    taken.add(arrival);
    return arrival;
  };
  return [...groupBy(refunds, arrivalOf)].flatMap(([arrival, same]) => {
    const txn = [arrival, ...same].find(isShown);
    return txn ? [{ txn, ids: same.map(({ id }) => id) }] : [];
  });
}

const isTwin = (arrived: MonarchTxn, left: MonarchTxn): boolean =>
  isSameAmount(arrived.amount, -left.amount) && daysApart(Temporal.PlainDate.from(arrived.date), left) < 6;
