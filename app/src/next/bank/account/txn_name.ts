import type { BankTxn } from "../../../models/index.ts";

/** Whom it paid, or the bank's own text. */
export const txnName = ({ payee, description }: BankTxn): string =>
  payee?.trim() || description.trim() || "Transaction";
