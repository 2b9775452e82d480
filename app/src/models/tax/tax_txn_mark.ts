import { amount, asOne, day, flag, moment, oneOf, optional, record, text } from "orv_db";

/** A running expense, an improvement that depreciates, or nothing of the rental's. */
export const TaxTreatment = { expense: {}, improvement: {}, personal: {} } as const;
export type TaxTreatment = keyof typeof TaxTreatment;

const answer = asOne({ treatment: oneOf(TaxTreatment), placedOnly: optional(flag) });

/** How a transaction of a rental business is treated, and which rental it belongs to. */
export class TaxTxnMark extends record("TaxTxnMark", {
  /** Or the id of an expense that was typed by hand. */
  txnId: text,
  treatment: answer.treatment,
  propertyId: optional(text),
  addedAt: moment,
  /** True when only the rental has been chosen and the treatment is still open. */
  placedOnly: answer.placedOnly,
  /** The transaction's own, kept for an improvement: it depreciates long after the bank data has lost it. */
  amount: optional(amount),
  date: optional(day),
}) {}
