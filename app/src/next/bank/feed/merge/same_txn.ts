import { oncePerRecord, readJson } from "platform";
import type { BankTxn } from "../../../../models/index.ts";
import { readTxn } from "./feed_box.ts";

/** When it happened, as this device's clock says: one in another time zone may have stored it. */
export const timeOf = oncePerRecord(({ raw, at }: BankTxn): Temporal.PlainDateTime | undefined =>
  raw === undefined ? at : readTxn(readJson(raw))?.at,
);

/** As text, since a fetch compares thousands of them. */
const dayOf = oncePerRecord((txn: BankTxn) => timeOf(txn)?.toString().slice(0, 10));

/** Whether both are of the same day, amount and description: then the bank may have given one of them two ids. */
export function isAlike(one: BankTxn, other: BankTxn): boolean {
  if (one.amountCents !== other.amountCents || one.description !== other.description) return false;
  const day = dayOf(one);
  return day !== undefined && day === dayOf(other);
}
