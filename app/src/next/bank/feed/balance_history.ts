import { rising, sorted } from "platform";
import type { BankAccount, BankBalances, BankMonth } from "../../../models/index.ts";

type Day = Temporal.PlainDate;

/** An account's balance at the end of a day. */
export interface HistoryPoint {
  readonly on: Day;
  readonly cents: number;
  /** Worked out from what went in and out, not reported. */
  readonly derived: boolean;
}

/**
 * An account's balances, the oldest first: those that were reported, and before the first of them one for each day on
 * which something posted. Those know nothing of what a market has gained.
 */
export function balanceHistory(
  account: BankAccount | undefined,
  balances: readonly BankBalances[],
  months: readonly BankMonth[],
): readonly HistoryPoint[] {
  const reported = sorted(
    balances.flatMap(({ points }) => points.map(({ on, cents }) => ({ on, cents, derived: false }))),
    rising(({ on }) => on.toString()),
  );
  const known = reported.length > 0 ? reported : latestOf(account);
  return known[0] ? [...pointsBefore(known[0], months), ...known] : [];
}

function latestOf(account: BankAccount | undefined): readonly HistoryPoint[] {
  const { balanceCents: cents, balanceAt } = account ?? {};
  return cents !== undefined && balanceAt ? [{ on: balanceAt.toPlainDate(), cents, derived: false }] : [];
}

function pointsBefore(first: HistoryPoint, months: readonly BankMonth[]): HistoryPoint[] {
  const points: HistoryPoint[] = [];
  let cents = first.cents;
  for (const [day, moved] of movedByDay(months, first.on)) {
    const on = Temporal.PlainDate.from(day);
    if (!on.equals(first.on)) points.push({ on, cents, derived: true });
    cents -= moved;
  }
  return points.reverse();
}

/** What went in and out on each day until the last one, the newest first. */
function movedByDay(months: readonly BankMonth[], last: Day): [day: string, cents: number][] {
  const moved = new Map<string, number>();
  for (const { txns } of months) {
    for (const { postedAt, pending, amountCents } of txns) {
      if (!postedAt || pending) continue;
      const day = postedAt.toString().slice(0, 10);
      moved.set(day, (moved.get(day) ?? 0) + amountCents);
    }
  }
  return [...moved].filter(([day]) => day <= last.toString()).sort(([a], [b]) => (a < b ? 1 : -1));
}
