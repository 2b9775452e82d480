import { count, moment, optional, record, text } from "orv_db";

/** An account as the bank feed last reported it. */
export class BankAccount extends record("BankAccount", {
  id: text,
  name: text,
  /** The institution; empty when the feed names none. */
  org: text,
  currency: optional(text),
  balanceCents: optional(count),
  balanceAt: optional(moment),
  /** Since when the feed doesn't name it any more. */
  missingSince: optional(moment),
  /** The end of the fetch that has brought this. */
  fetchedUntil: optional(moment),
  /** When something else than the currency last changed. */
  updatedAt: moment,
}) {}
