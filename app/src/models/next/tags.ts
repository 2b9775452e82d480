import { list, moment, optional, record, text } from "orv_db";

export class Tag extends record("Tag", {
  id: text,
  name: text,
  /** The key of a tag colour. */
  color: optional(text),
  addedAt: moment,
}) {}

/** The tags on one bank transaction; there is none of these for a transaction without tags. */
export class TxnTags extends record("TxnTags", {
  accountId: text,
  txnId: text,
  /** Sorted, each once. */
  tagIds: list(text),
  updatedAt: moment,
}) {}
