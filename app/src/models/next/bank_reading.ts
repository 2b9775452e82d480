import { count, map, moment, optional, record, text } from "orv_db";

/** How far somebody has read the bank feed: one tab of a device, which alone writes this. */
export class BankReading extends record("BankReading", {
  reader: text,
  /** Counts the reader's own readings. */
  turn: count,
  /** What was known when it began: the last turn of each reader. */
  known: map(count),
  /** The last box that was merged. */
  lastBox: text,
  /** All devices could have what was merged up to this box; none is an empty text. */
  sharedBox: text,
  /** The end of the newest fetch that it has merged. */
  fetchedUntil: optional(moment),
}) {}
