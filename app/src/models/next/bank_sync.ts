import { moment, record, text } from "orv_db";

/** How far the bank feed has been read. */
export class BankSync extends record("BankSync", {
  lastBox: text,
  at: moment,
}) {}
