import { oncePerRecord, readJson } from "platform";
import { type BankTxn, txnLikeness } from "../../../../models/index.ts";
import { readTxn } from "./feed_box.ts";

/** When it happened, as this device's clock says: one in another time zone may have stored it. */
export const timeOf = oncePerRecord(({ raw, at }: BankTxn): Temporal.PlainDateTime | undefined =>
  raw === undefined ? at : readTxn(readJson(raw))?.at,
);

/** As `txnLikeness` compares it; the day as text, since a fetch compares thousands of them. */
export const looksOf = oncePerRecord((txn: BankTxn) => ({
  date: `${timeOf(txn)}`.slice(0, 10),
  amount: txn.amountCents / 100,
  merchantId: txn.description,
}));

/** Whether all but the id is the same: then the bank may have given one of them two. */
export const isAlike = (one: BankTxn, other: BankTxn): boolean =>
  one.amountCents === other.amountCents && txnLikeness(looksOf(one), looksOf(other)) === 9;
