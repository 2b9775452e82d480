import type { RentalProperty } from "../../models/index.ts";
import { earliest, latest } from "../days.ts";

/** The days of a year on which a rental was in service, its first and its last day included. */
export function rentedDays({ placedInService, outOfService }: RentalProperty, year: number): number {
  const newYear = Temporal.PlainDate.from({ year, month: 1, day: 1 });
  const nextYear = newYear.add({ years: 1 });
  const from = latest(placedInService ?? newYear, newYear);
  const until = earliest(outOfService?.add({ days: 1 }) ?? nextYear, nextYear);
  return Math.max(0, from.until(until).days);
}

/** The same as a part of the year. */
export function rentedShare(property: RentalProperty, year: number): number {
  return rentedDays(property, year) / Temporal.PlainDate.from({ year, month: 1, day: 1 }).daysInYear;
}
