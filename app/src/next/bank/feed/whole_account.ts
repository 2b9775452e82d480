import { falling, groupBy, oncePerRecord, rising, sorted } from "platform";
import {
  type BankAccount,
  type BankBalances,
  BankMonth,
  type BankTxn,
  type LifeEvent,
} from "../../../models/index.ts";
import type { FeedAccount } from "./feed_account.ts";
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

/** Whether a bank calls both by one name: mostly they are one account, whose id has changed. */
export const areNamesakes = (one: FeedAccount, other: FeedAccount): boolean =>
  one.org === other.org && one.name === other.name;

/**
 * What the feed has called an account between two of its ids, the oldest first: its bank may change them again before
 * anybody looks. Each takes up where the one before has ended. Where several did so at once, nobody can tell.
 */
export function idsBetween(
  former: BankAccount | undefined,
  now: BankAccount | undefined,
  others: readonly BankAccount[],
  balances: readonly BankBalances[],
): readonly string[] {
  const toldOf = ({ id }: BankAccount) => {
    const points = balances.filter(({ accountId }) => accountId === id).flatMap((month) => month.points);
    const days = points.map(({ on }) => `${on}`).sort();
    return { id, first: days[0] ?? "", last: days.at(-1) ?? "" };
  };
  if (!former || !now) return [];
  const [start, end] = [toldOf(former), toldOf(now)];
  const between = sorted(
    others
      .filter((other) => other !== former && other !== now && areNamesakes(other, former))
      .map(toldOf)
      .filter(({ first, last }) => first >= start.last && last <= end.first && first !== ""),
    rising(({ last }) => last),
  );
  const isChain = between.every(({ first }, i) => i === 0 || first >= between[i - 1]!.last);
  return isChain ? between.map(({ id }) => id) : [];
}

export const txnsIn = (months: readonly BankMonth[] = []): BankTxn[] => months.flatMap(({ txns }) => txns);

const dayOf = oncePerRecord((txn: BankTxn) => `${timeOf(txn)}`.slice(0, 10));

/**
 * The months of each account, with all that it has brought under earlier ids. A new connection tells only some of its
 * past: what came before its first day stays.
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
