import { asDay, Formats } from "../../../models/index.ts";
import type { MonarchTxn } from "../../../monarch/index.ts";

/** What a transaction is called: its merchant, or what the bank says of it. */
export const txnName = ({ merchant, plaidName }: MonarchTxn, unnamed = "Transaction"): string =>
  merchant ?? plaidName ?? unnamed;

/** What went out has no sign: +$25 came in. */
export const txnAmount = ({ amount }: MonarchTxn): string =>
  (amount > 0 ? "+" : "") + Formats.money(Math.abs(amount));

/** 5 Mar 2026; nothing when the day makes no sense. */
export const txnDay = ({ date }: MonarchTxn): string | undefined => {
  const day = asDay(date);
  return day && Formats.day(day);
};
