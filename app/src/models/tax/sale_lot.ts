import { amount, day, moment, record, text, together } from "orv_db";

/** What was paid, and when, for what a transaction sold. */
export class SaleLot extends record("SaleLot", {
  txnId: text,
  ...together({
    basis: amount,
    acquired: day,
  }),
  addedAt: moment,
}) {}
