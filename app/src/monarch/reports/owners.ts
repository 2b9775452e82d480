import type { MonarchAccount } from "../models/monarch_account.ts";
import type { MonarchTxn } from "../models/monarch_txn.ts";
import { businessPart } from "./report_keys.ts";

/** Stands for the owner of what has none. */
export const joint = "joint";

export const ownerOfAccount = (account: MonarchAccount | undefined): string => account?.ownerId ?? joint;

export function ownerOfTxn(txn: MonarchTxn, accounts: ReadonlyMap<string, MonarchAccount>): string {
  return txn.ownerId ?? ownerOfAccount(accounts.get(txn.accountId ?? ""));
}

/** The names by key of every business with a transaction. */
export function businessNames(transactions: readonly MonarchTxn[]): ReadonlyMap<string, string> {
  const names = new Map<string, string>();
  for (const { businessId, businessName } of transactions) {
    if (businessId !== undefined) names.set(businessPart(businessId), businessName ?? "Business");
  }
  return names;
}
