import { amount, asOne, day, flag, moment, optional, record, text } from "orv_db";

/** A charge that settled one or more services, which name it. */
export class Payment extends record("Payment", {
  id: text,
  date: day,
  /** Dollars charged; a fee or a discount makes it differ from the sum of its services. */
  amount,
  ...asOne({
    cardId: optional(text),
    /** Whether the health savings account paid it: then there is nothing left to pay back. */
    paidFromHsa: optional(flag),
  }),
  notes: optional(text),
  addedAt: moment,
  monarchTxnId: optional(text),
}) {}
