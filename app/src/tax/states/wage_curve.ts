import { sum } from "platform";
import { moveKey } from "../../models/index.ts";
import { daysBetween } from "../days.ts";
import type { StateSpan } from "../worksheets/state_spans.ts";
import type { StateFacts } from "./state_facts.ts";

/** How the year's wages are spread over its days. */
export interface WageCurve {
  /** The wages paid within some runs of days. */
  readonly within: (spans: readonly Pick<StateSpan, "from" | "to">[]) => number;
  /** What the wages are cut by, for people. */
  readonly method: string;
}

/**
 * The wages before a move are those of the paystub, if one tells them. Between moves they follow the paydays seen
 * in the bank account, and without any, the days.
 */
export function wageCurve({ year, federal, paydays, wageBreaks }: StateFacts): WageCurve {
  const yearStart = `${year}-01-01`;
  const yearEnd = `${year + 1}-01-01`;
  const breaks = [...wageBreaks]
    .filter(([day]) => day > yearStart && day < yearEnd)
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .map(([day, wages]) => ({ day, wages: Math.min(Math.max(wages, 0), federal.wages) }));
  const points = [{ day: yearStart, wages: 0 }, ...breaks, { day: yearEnd, wages: federal.wages }];

  function paidBefore(day: string): number {
    if (day <= yearStart) return 0;
    const next = points.findIndex((point) => point.day > day);
    if (next < 0) return federal.wages;
    const [from, to] = [points[next - 1]!, points[next]!];
    const paid = paydays.filter(({ date }) => date >= from.day && date < to.day);
    const all = sum(paid, ({ amount }) => amount);
    const before = sum(paid, ({ amount, date }) => (date < day ? amount : 0));
    const share = all > 0 ? before / all : daysBetween(from.day, day) / daysBetween(from.day, to.day);
    return from.wages + (to.wages - from.wages) * share;
  }

  const withoutBreaks = paydays.length > 0 ? "by paycheck dates" : "by days";
  return {
    within: (spans) =>
      sum(spans, ({ from, to }) => paidBefore(moveKey(to.add({ days: 1 }))) - paidBefore(moveKey(from))),
    method: breaks.length > 0 ? "from your paystub at the move" : withoutBreaks,
  };
}
