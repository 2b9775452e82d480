import type { JsonObject } from "orv_db";
import { groupBy, rising, sameMembers, sorted } from "platform";
import type { MonarchData } from "../data/monarch_data.ts";
import type { MonarchSnapshot, MonarchTxn } from "../models/index.ts";

interface Kept {
  readonly id: string;
  toCache(): JsonObject;
}

const isSame = (a: Kept, b: Kept) => a === b || JSON.stringify(a.toCache()) === JSON.stringify(b.toCache());

/** The fresh items, those that are as they were being the objects that they were; so is a list of only such. */
export function mergeItems<T extends Kept>(kept: readonly T[], fresh: readonly T[]): readonly T[] {
  const before = new Map(kept.map((item) => [item.id, item]));
  const items = fresh.map((item) => {
    const old = before.get(item.id);
    return old && isSame(old, item) ? old : item;
  });
  return sameMembers(kept, items) ? kept : items;
}

const monthOf = (txn: MonarchTxn) => txn.date.slice(0, 7);

/**
 * Every month between the days is what was fetched of it. Any other keeps what it has, except for transactions
 * that came with another date or other values. Months before the horizon go.
 */
export function mergeMonths(
  kept: MonarchData["months"],
  fetched: readonly MonarchTxn[],
  { from, to, horizon }: { readonly from: string; readonly to: string; readonly horizon: string },
): MonarchData["months"] {
  const [first, last, oldest] = [from, to, horizon].map((day) => day.slice(0, 7)) as [string, string, string];
  const fresh = groupBy(fetched, monthOf);
  const ids = new Set(fetched.map((txn) => txn.id));
  const months = new Set([...kept.keys(), ...monthsBetween(first, last), ...fresh.keys()]);
  const merged = sorted(
    [...months].filter((month) => month >= oldest),
    rising((month) => month),
  ).map((month): [string, readonly MonarchTxn[]] => {
    const before = kept.get(month) ?? [];
    const came = fresh.get(month) ?? [];
    const others = month >= first && month <= last ? [] : before.filter((txn) => !ids.has(txn.id));
    const isAsItWas = came.length === 0 && others.length === before.length;
    return [month, isAsItWas ? before : mergeItems(before, [...others, ...came])];
  });
  return new Map(merged);
}

function monthsBetween(first: string, last: string): string[] {
  const months: string[] = [];
  let month = Temporal.PlainYearMonth.from(first);
  for (; month.toString() <= last; month = month.add({ months: 1 })) months.push(month.toString());
  return months;
}

/** The balances by day, the fetched ones in place of those kept from the first day on. */
export function mergeBalances(
  kept: readonly MonarchSnapshot[],
  fetched: readonly MonarchSnapshot[],
  first: string,
): readonly MonarchSnapshot[] {
  const before = new Map(kept.map((snapshot) => [snapshot.date, snapshot]));
  const older = kept.filter((snapshot) => snapshot.date < first);
  const byDay = new Map([...older, ...fetched].map((snapshot) => [snapshot.date, snapshot]));
  const merged = sorted(
    byDay.values(),
    rising((snapshot) => snapshot.date),
  ).map((snapshot) => {
    const old = before.get(snapshot.date);
    return old?.balance === snapshot.balance ? old : snapshot;
  });
  return sameMembers(kept, merged) ? kept : merged;
}
