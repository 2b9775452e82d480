import { sum } from "platform";
import { moveKey } from "../../models/index.ts";
import type { DatedAmount } from "../dated_amount.ts";
import { daysBetween } from "../days.ts";
import type { StateSpan } from "../worksheets/state_spans.ts";

type Days = Pick<StateSpan, "from" | "to">;

interface WageFacts {
  readonly year: number;
  /** All of the W-2's. */
  readonly wages: number;
  /** What is known to have been paid before a day. */
  readonly known: readonly { readonly day: string; readonly wages: number }[];
  /** The days of the job; all of the year when it isn't known. */
  readonly worked: readonly Days[];
  readonly paydays: readonly DatedAmount[];
}

/**
 * How the wages of one W-2 are spread over its year, as a function that finds those of a run of days. Between the
 * days for which they are known, they follow the paydays seen in the bank account while the job ran, and without
 * any, its days.
 */
export function wageCurve({ year, wages, known, worked, paydays }: WageFacts): (days: Days) => number {
  const yearStart = `${year}-01-01`;
  const yearEnd = `${year + 1}-01-01`;
  const points = [{ day: yearStart, wages: 0 }, ...known, { day: yearEnd, wages }];
  const runs = worked.map(({ from, to }) => ({ from: moveKey(from), end: dayAfter(to) }));
  const paidAtWork = paydays.filter(
    ({ date }) => runs.length === 0 || runs.some(({ from, end }) => date >= from && date < end),
  );

  const paidWithin = (from: string, end: string) =>
    sum(paidAtWork, ({ amount, date }) => (date >= from && date < end ? amount : 0));
  const workedWithin = (from: string, end: string) =>
    sum(runs, (run) =>
      Math.max(0, daysBetween(run.from > from ? run.from : from, run.end < end ? run.end : end)),
    );
  const measures = [paidWithin, workedWithin, daysBetween];

  function paidBefore(day: string): number {
    if (day <= yearStart) return 0;
    const next = points.findIndex((point) => point.day > day);
    if (next < 0) return wages;
    const [from, to] = [points[next - 1]!, points[next]!];
    const measure = measures.find((within) => within(from.day, to.day) > 0)!;
    return from.wages + (to.wages - from.wages) * (measure(from.day, day) / measure(from.day, to.day));
  }

  return ({ from, to }) => paidBefore(dayAfter(to)) - paidBefore(moveKey(from));
}

const dayAfter = (day: Temporal.PlainDate) => moveKey(day.add({ days: 1 }));
