import { roundHalfAway, sumMoney } from "platform";
import type { MonarchAccount } from "../models/monarch_account.ts";
import { businessGroup } from "./counted.ts";
import { bucketOf, NetWorthBucket } from "./net_worth_bucket.ts";
import { assemble, type PieLeaf, type PieReport } from "./pie_report.ts";
import { businessPart } from "./report_keys.ts";

/** Dollars, whichever sign Monarch gives what is owed. */
export const owed = (account: MonarchAccount): number => Math.abs(account.balance);

export const netWorthAccounts = (accounts: readonly MonarchAccount[]): readonly MonarchAccount[] =>
  accounts.filter((account) => account.includeInNetWorth && !account.closed);

export interface NetWorthTotals {
  readonly assets: number;
  readonly liabilities: number;
  readonly net: number;
}

export function netWorthTotals(accounts: readonly MonarchAccount[]): NetWorthTotals {
  const counted = netWorthAccounts(accounts);
  const assets = sumMoney(counted, (account) => (account.isAsset ? account.balance : 0));
  const liabilities = sumMoney(counted, (account) => (account.isAsset ? 0 : owed(account)));
  return { assets, liabilities, net: roundHalfAway(assets - liabilities, 2) };
}

/** Where an account stands in the report; the accounts of a business stand there as one. */
export type NetWorthPlace = Pick<PieLeaf, "group" | "groupLabel" | "id" | "label">;

export function netWorthPlace(account: MonarchAccount): NetWorthPlace {
  const { businessId, businessName, isAsset, id, name } = account;
  if (businessId !== undefined) {
    const label = businessName ?? "Business";
    return { group: businessGroup, groupLabel: "Business", id: businessPart(businessId), label };
  }
  const group = bucketOf(account);
  const { assetTitle, liabilityTitle } = NetWorthBucket[group];
  return { group, groupLabel: isAsset ? assetTitle : liabilityTitle, id, label: name };
}

const slots = new Map([...Object.keys(NetWorthBucket), businessGroup].map((group, slot) => [group, slot]));

/** Either what is owned or what is owed, by kind of account. An overdrawn account is neither. */
export function netWorth(accounts: readonly MonarchAccount[], liabilities: boolean): PieReport {
  const leaves = new Map<string, PieLeaf>();
  for (const account of netWorthAccounts(accounts)) {
    const amount = liabilities ? owed(account) : account.balance;
    if (account.isAsset === liabilities || amount <= 0) continue;
    const place = netWorthPlace(account);
    const key = `${place.group} ${place.id}`;
    const value = roundHalfAway((leaves.get(key)?.value ?? 0) + amount, 2);
    leaves.set(key, {
      ...place,
      value,
      caption: place.group === businessGroup ? undefined : account.institution,
    });
  }
  return assemble([...leaves.values()], slots);
}

/** How much of an account is the user's, as a fraction; `shares` are those of businesses, by their ids. */
export const shareOf = (account: MonarchAccount, shares: ReadonlyMap<string, number>): number =>
  account.businessId === undefined ? 1 : (shares.get(account.businessId) ?? 1);

/** What of a balance is the user's, to the cent: what is shown of each account adds up to the total. */
export const ownPart = (balance: number, share: number): number =>
  share === 1 ? balance : roundHalfAway(balance * share, 2);

/** The accounts with the part of their balance that is the user's. */
export function applyShares(
  accounts: readonly MonarchAccount[],
  shares: ReadonlyMap<string, number>,
): readonly MonarchAccount[] {
  if (shares.size === 0) return accounts;
  return accounts.map((account) => {
    const share = shareOf(account, shares);
    return share === 1 ? account : account.withBalance(ownPart(account.balance, share));
  });
}
