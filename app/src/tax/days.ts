type Day = Temporal.PlainDate;

export const isAfter = (one: Day, other: Day) => Temporal.PlainDate.compare(one, other) > 0;
export const latest = (one: Day, other: Day) => (isAfter(one, other) ? one : other);
export const earliest = (one: Day, other: Day) => (isAfter(one, other) ? other : one);

/**
 * Whether something was there in a year; without a first or last day it is open there. Older releases took a last day
 * before the first: what has one is in the year of its first, where it can be seen and mended.
 */
export function isInYear(year: number, first: Day | undefined, last: Day | undefined): boolean {
  const end = first && last ? latest(first, last) : last;
  return (first?.year ?? year) <= year && (end?.year ?? year) >= year;
}

/** How many days of a year lie in a time, its first and its last day included; without one it is open there. */
export function daysInYear(year: number, first: Day | undefined, last: Day | undefined): number {
  const newYear = Temporal.PlainDate.from({ year, month: 1, day: 1 });
  const nextYear = newYear.add({ years: 1 });
  const from = latest(first ?? newYear, newYear);
  const until = earliest(last?.add({ days: 1 }) ?? nextYear, nextYear);
  return Math.max(0, from.until(until).days);
}

/** Whole days from one day to the other, both written like 2026-03-05; negative when the other is earlier. */
export const daysBetween = (from: string, to: string) => (Date.parse(to) - Date.parse(from)) / dayInMs;

/** The day so many days after another, both written like 2026-03-05. */
export const daysAfter = (day: string, days: number) =>
  new Date(Date.parse(day) + days * dayInMs).toISOString().slice(0, 10);

/** A date without a time is read as one of UTC, where every day has 24 hours. */
const dayInMs = 86_400_000;
