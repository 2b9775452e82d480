import type { RentalProperty } from "../../models/index.ts";
import { daysInYear } from "../days.ts";

/** The days of a year on which a rental was in service, its first and its last day included. */
export const rentedDays = ({ placedInService, outOfService }: RentalProperty, year: number): number =>
  daysInYear(year, placedInService, outOfService);

/** The part of a year for which a rental was in service. */
export function rentedShare(property: RentalProperty, year: number): number {
  return rentedDays(property, year) / Temporal.PlainDate.from({ year, month: 1, day: 1 }).daysInYear;
}
