import { count, flag, list, moment, nested, optional, record, text } from "orv_db";

export class BankTxn extends record("BankTxn", {
  /** The first that the feed gave it. It stays, whatever the bank calls it later: tags know it by this. */
  id: text,
  /** Unset while pending. */
  postedAt: optional(moment),
  transactedAt: optional(moment),
  /** Negative for money that went out. */
  amountCents: count,
  description: text,
  payee: optional(text),
  memo: optional(text),
  /** True or unset. */
  pending: optional(flag),
  /** The transaction as the feed sent it, as JSON: with the id that the bank has for it by now. */
  raw: optional(text),
}) {
  /** By which it is listed. Only what the feed gives no time at all has none, and that is never stored. */
  get at(): Temporal.PlainDateTime | undefined {
    return this.postedAt ?? this.transactedAt;
  }
}

/** One month of an account's transactions, oldest first: small enough to be written again at each change. */
export class BankMonth extends record("BankMonth", {
  accountId: text,
  /** Such as "2026-03". */
  month: text,
  txns: list(nested(BankTxn)),
}) {}
