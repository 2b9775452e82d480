import { memoLast } from "platform";
import type { Taxpayer } from "../../models/index.ts";
import type { CorvaneStore } from "../../services/corvane_store.ts";
import type { MonarchAccount, MonarchTxn } from "../models/index.ts";
import { joint, ownerOfAccount, ownerOfTxn } from "../reports/owners.ts";
import type { MonarchLists } from "./owner_view.ts";

type Ids = ReadonlySet<string>;

/** Whose return is worked out, in Monarch's ids. */
export interface TaxScope {
  /** A chosen taxpayer's return, not the household's. */
  readonly isTaxpayer: boolean;
  /** The joint accounts whose forms are in the chosen taxpayer's name. */
  readonly jointIn: Ids;
  /** Those that some taxpayer reports, and the household therefore doesn't. */
  readonly jointOut: Ids;
  /** The owners that are some taxpayer, and therefore not on the household's return. */
  readonly notOwners: Ids;
  /** The owners that are the chosen taxpayer. */
  readonly owners: Ids;
}

/** What belongs on one return. */
export interface TaxView {
  readonly accounts: readonly MonarchAccount[];
  readonly transactions: readonly MonarchTxn[];
  /** Among which tax payments are looked for: anybody may have paid from a joint account. */
  readonly paymentTransactions: readonly MonarchTxn[];
}

/** None while the household files one return. */
export const taxScopeFor = (store: Pick<CorvaneStore, "taxpayers" | "taxpayer">): TaxScope | undefined =>
  scopeOf(store.taxpayers, store.taxpayer);

const nobody: Ids = new Set();

const scopeOf = memoLast((taxpayers: readonly Taxpayer[], chosen?: Taxpayer): TaxScope | undefined => {
  if (taxpayers.length === 0) return undefined;
  if (chosen) {
    const [owners, jointIn] = [new Set(chosen.owners), new Set(chosen.jointAccounts)];
    return { isTaxpayer: true, jointIn, jointOut: nobody, notOwners: nobody, owners };
  }
  const jointOut = new Set(taxpayers.flatMap((taxpayer) => taxpayer.jointAccounts ?? []));
  const notOwners = new Set(taxpayers.flatMap((taxpayer) => taxpayer.owners));
  return { isTaxpayer: false, jointIn: nobody, jointOut, notOwners, owners: nobody };
});

const nothing: TaxView = { accounts: [], transactions: [], paymentTransactions: [] };

/**
 * A taxpayer's view holds what is theirs, whoever the other tabs show; nothing while no account is. The household's
 * holds what no taxpayer claims, of the `shownOwners`.
 */
export function taxViewOf(
  scope: TaxScope | undefined,
  accounts: readonly MonarchAccount[],
  transactions: readonly MonarchTxn[],
  shown: MonarchLists,
  shownOwners: Ids,
): TaxView {
  if (!scope) return { ...shown, paymentTransactions: shown.transactions };
  const { isTaxpayer } = scope;
  if (isTaxpayer && scope.owners.size + scope.jointIn.size === 0) return nothing;
  const isShown = (owner: string) => shownOwners.size === 0 || shownOwners.has(owner);
  const takesOwner = (owner: string) =>
    isTaxpayer ? scope.owners.has(owner) : isShown(owner) && !scope.notOwners.has(owner);
  const takesJoint = isTaxpayer || isShown(joint);
  const takesJointAccount = (id = "") =>
    isTaxpayer ? scope.jointIn.has(id) : takesJoint && !scope.jointOut.has(id);

  const byId = new Map(accounts.map((account) => [account.id, account]));
  const payments = allThat(transactions, (txn) => {
    const owner = ownerOfTxn(txn, byId);
    return owner === joint ? takesJoint : takesOwner(owner);
  });
  return {
    accounts: allThat(accounts, (account) =>
      account.ownerId === undefined ? takesJointAccount(account.id) : takesOwner(ownerOfAccount(account)),
    ),
    transactions: allThat(
      payments,
      (txn) => ownerOfTxn(txn, byId) !== joint || takesJointAccount(txn.accountId),
    ),
    paymentTransactions: payments,
  };
}

/** Where nothing is left out it is the list itself, so that what has been worked out from that stands for this, too. */
function allThat<T>(list: readonly T[], isWanted: (item: T) => boolean): readonly T[] {
  const wanted = list.filter(isWanted);
  return wanted.length === list.length ? list : wanted;
}
