import { amount, asOne, day, moment, optional, record, text } from "orv_db";

/** What was paid, and when, for what a transaction sold. */
export class SaleLot extends record("SaleLot", {
  txnId: text,
  ...asOne({
    basis: amount,
    acquired: day,
  }),
  /** The sale itself: its transaction leaves the device after some years. */
  ...asOne({
    accountId: optional(text),
    proceeds: optional(amount),
    sold: optional(day),
  }),
  addedAt: moment,
}) {}
