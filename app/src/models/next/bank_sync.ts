import { moment, record, text } from "orv_db";

/** How far the bank feed was read by earlier builds. Devices could lose transactions then, so it counts for nothing. */
export class BankSync extends record("BankSync", {
  lastBox: text,
  at: moment,
}) {}
