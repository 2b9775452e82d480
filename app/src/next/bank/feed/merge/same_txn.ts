import { readJson } from "platform";
import type { BankTxn } from "../../../../models/index.ts";
import { readTxn } from "./feed_box.ts";

/** When it happened, as this device's clock says: one in another time zone may have stored it. */
export const timeOf = ({ raw, at }: BankTxn): Temporal.PlainDateTime | undefined =>
  raw === undefined ? at : readTxn(readJson(raw))?.at;

/** Whether both are of the same day, amount and description: then the bank may have given one of them two ids. */
export function isAlike(one: BankTxn, other: BankTxn): boolean {
  if (one.amountCents !== other.amountCents || one.description !== other.description) return false;
  const [day, otherDay] = [one, other].map((txn) => timeOf(txn)?.toPlainDate());
  return day !== undefined && otherDay !== undefined && day.equals(otherDay);
}
