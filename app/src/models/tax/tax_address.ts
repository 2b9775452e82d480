import { asOne, day, moment, optional, record, text } from "orv_db";

/** A move: from its day on the person lives there, until the next move. */
export class TaxAddress extends record("TaxAddress", {
  id: text,
  ...asOne({
    /** City or county, where it is taxed by. */
    city: optional(text),
    state: text,
  }),
  from: day,
  /** Kept for older records; the next move ends a residence. */
  until: optional(day),
  taxpayerId: optional(text),
  addedAt: moment,
}) {}
