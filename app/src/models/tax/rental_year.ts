import { amount, count, flag, list, moment, nested, optional, record, text, year } from "orv_db";
import { figure, figures } from "./figures.ts";

/** An expense entered by hand, for the whole property. */
export class RentalExtra extends record("RentalExtra", {
  id: text,
  /** A member of `ScheduleELine`. */
  line: text,
  amount: amount,
  note: optional(text),
  /** True when it was taken out before the rent was paid, which so was higher. */
  withheld: optional(flag),
  addedAt: moment,
}) {}

export class RentalYear extends record("RentalYear", {
  id: text,
  propertyId: text,
  year,
  /**
   * What a document says, in place of the computed figure and for the whole property: by member of
   * `ScheduleELine`, and "hoa" for the association's dues.
   */
  amounts: figures,
  fairRentalDays: optional(count),
  personalDays: optional(count),
  extras: optional(list(nested(RentalExtra))),
  /** Whether it counts as a business for the qualified business income deduction. */
  qbiBusiness: optional(flag),
  updatedAt: moment,
}) {
  /** A list of the caller's own. */
  get extraList(): RentalExtra[] {
    return [...(this.extras ?? [])];
  }

  amount(key: string): number | undefined {
    return figure(this.amounts, key);
  }
}

export function rentalYearId(propertyId: string, year: number): string {
  return `${propertyId}~${year}`;
}
