import { amount, asOne, day, moment, record, text } from "orv_db";

/** What was paid, and when, for what a transaction sold. */
export class SaleLot extends record("SaleLot", {
  txnId: text,
  ...asOne({
    basis: amount,
    acquired: day,
  }),
  addedAt: moment,
}) {}
