import { falling, groupBy, oncePerRecord, sorted } from "platform";
import { BankMonth, type BankTxn, type LifeEvent } from "../../../models/index.ts";
import { monthOf } from "./merge/account_txns.ts";
import { timeOf } from "./merge/same_txn.ts";

/** Each account's months, the newest first. */
export type MonthsByAccount = ReadonlyMap<string | undefined, readonly BankMonth[]>;

/** What the feed called an account before, by what it calls it now. */
export const formerIdsIn = (events: readonly LifeEvent[]): ReadonlyMap<string, readonly string[]> =>
  new Map(
    events.flatMap(({ externalId, formerIds }) =>
      externalId !== undefined && formerIds ? [[externalId, formerIds]] : [],
    ),
  );

export const txnsIn = (months: readonly BankMonth[] = []): BankTxn[] => months.flatMap(({ txns }) => txns);

const dayOf = oncePerRecord((txn: BankTxn) => `${timeOf(txn)}`.slice(0, 10));

/**
 * The same, with all that an account has brought under earlier ids. A new connection tells only some of its past: what
 * came before its first day stays.
 */
export function wholeAccounts(
  months: MonthsByAccount,
  formerIds: ReturnType<typeof formerIdsIn>,
): MonthsByAccount {
  const whole = new Map(months);
  for (const [accountId, ids] of formerIds) {
    let txns = txnsIn(months.get(accountId));
    for (const id of ids.toReversed()) {
      const firstDay = txns.map(dayOf).sort()[0];
      const isBefore = (txn: BankTxn) => firstDay === undefined || dayOf(txn) < firstDay;
      txns = [...txnsIn(months.get(id)).filter((txn) => !txn.pending && isBefore(txn)), ...txns];
    }
    const byMonth = groupBy(txns, ({ at }) => monthOf(at!));
    const joined = Array.from(byMonth, ([month, txns]) => new BankMonth({ accountId, month, txns }));
    whole.set(
      accountId,
      sorted(
        joined,
        falling(({ month }) => month),
      ),
    );
  }
  return whole;
}
