import { ChangeNotifier, memoLast, rising, sorted } from "platform";
import { type MonarchData, noData } from "../data/monarch_data.ts";
import type { SyncNotes } from "../data/sync_notes.ts";
import {
  type MonarchAccount,
  type MonarchCategory,
  type MonarchGroupType,
  type MonarchSnapshot,
  type MonarchStream,
  type MonarchTxn,
  TxnIndex,
} from "../models/index.ts";
import { slotsFor } from "../reports/color_slots.ts";
import { categoryTotals, groupWeights } from "../reports/counted.ts";
import { businessNames } from "../reports/owners.ts";
import { MonarchOwnerPrefs } from "../settings/monarch_owner_prefs.ts";
import type { MonarchPhase } from "./monarch_phase.ts";
import { listsOfOwners, type MonarchLists, ownerChoicesOf, ownersOf } from "./owner_view.ts";
import { type TaxScope, type TaxView, taxViewOf } from "./tax_view.ts";

/**
 * The bank data on this device, as every screen reads it. Every list and map stays the same object until
 * something in it changes, so whoever keeps work by identity keeps it.
 */
export abstract class MonarchReader extends ChangeNotifier {
  #phase: MonarchPhase = "starting";
  #data = noData;
  #ownerFilter = MonarchOwnerPrefs.readOwners();
  #businessShares = MonarchOwnerPrefs.readShares();

  get phase(): MonarchPhase {
    return this.#phase;
  }

  /** What all screens see from now on. */
  show(phase: MonarchPhase, data: MonarchData): void {
    if (phase === this.#phase && data === this.#data) return;
    this.#phase = phase;
    this.#data = data;
    this.notify();
  }

  protected get data(): MonarchData {
    return this.#data;
  }

  /** When the data was synced, for whom, and how far back. */
  get notes(): SyncNotes {
    return this.#data.notes;
  }

  get allAccounts(): readonly MonarchAccount[] {
    return this.#data.accounts;
  }

  /** In the order of their months. */
  get allTransactions(): readonly MonarchTxn[] {
    return this.#allTransactions(this.#data.months);
  }

  get allStreams(): readonly MonarchStream[] {
    return this.#data.streams;
  }

  /** By id. */
  get categories(): ReadonlyMap<string, MonarchCategory> {
    return this.#data.categories;
  }

  /** The balances of each account, by its id, oldest first. */
  get history(): ReadonlyMap<string, readonly MonarchSnapshot[]> {
    return this.#data.history;
  }

  /** The accounts of the owners that the user wants to see; so are `transactions` and `streams`. */
  get accounts(): readonly MonarchAccount[] {
    return this.#shown.accounts;
  }

  get transactions(): readonly MonarchTxn[] {
    return this.#shown.transactions;
  }

  get streams(): readonly MonarchStream[] {
    return this.#shown.streams;
  }

  /** Finds accounts that aren't shown, too. */
  accountById(id: string): MonarchAccount | undefined {
    return this.#accountsById(this.allAccounts).get(id);
  }

  /** Finds transactions that aren't shown, too. `TxnIndex.of(transactions)` finds them by account, month or year. */
  transactionById(id: string): MonarchTxn | undefined {
    return TxnIndex.of(this.allTransactions).byId(id);
  }

  /** Names by owner id. */
  get owners(): ReadonlyMap<string, string> {
    return this.#owners(this.allAccounts);
  }

  /** Whom the user can choose to see: the owners, and "joint" for accounts without one. */
  get ownerChoices(): ReadonlyMap<string, string> {
    return this.#ownerChoices(this.allAccounts);
  }

  /** Whose accounts the user wants to see; nobody means everyone. */
  get ownerFilter(): ReadonlySet<string> {
    return this.#ownerFilter;
  }

  setOwnerFilter(owners: ReadonlySet<string>): void {
    this.#ownerFilter = new Set(owners);
    MonarchOwnerPrefs.writeOwners(this.#ownerFilter);
    this.notify();
  }

  /** Names by business key, of everything kept. */
  get businesses(): ReadonlyMap<string, string> {
    return this.#businesses(this.allTransactions);
  }

  /** The businesses with an account that is shown: names by id. */
  get businessChoices(): ReadonlyMap<string, string> {
    return this.#businessChoices(this.accounts);
  }

  /** How many percent of a business are the user's, by its id; one without an entry is all theirs. */
  get businessShares(): ReadonlyMap<string, number> {
    return this.#businessShares;
  }

  setBusinessShares(shares: ReadonlyMap<string, number>): void {
    this.#businessShares = new Map(shares);
    MonarchOwnerPrefs.writeShares(this.#businessShares);
    this.notify();
  }

  /** The shares as fractions: 0.5 for half. */
  get businessShareFractions(): ReadonlyMap<string, number> {
    return this.#fractions(this.#businessShares);
  }

  /** The colour of each group of categories, worked out over everything, so that it keeps it whatever is shown. */
  slotsFor(kind: "income" | "expense"): ReadonlyMap<string, number> {
    return this.#slots[kind](this.allTransactions, this.categories, this.allAccounts);
  }

  /** What belongs on the return of the scope that `taxScopeFor` gives. */
  taxView(scope: TaxScope | undefined): TaxView {
    return this.#taxView(scope, this.#all, this.#shown, this.#shownOwners);
  }

  get #all(): MonarchLists {
    return this.#lists(this.allAccounts, this.allTransactions, this.allStreams);
  }

  get #shown(): MonarchLists {
    return this.#listsOfOwners(this.#all, this.#shownOwners);
  }

  get #shownOwners(): ReadonlySet<string> {
    return this.#knownOwners(this.#ownerFilter, this.ownerChoices);
  }

  readonly #allTransactions = memoLast((months: MonarchData["months"]) => {
    const inOrder = sorted(
      months,
      rising(([month]) => month),
    );
    // Several times faster than `flat`.
    const all = ([] as MonarchTxn[]).concat(...inOrder.map(([, transactions]) => transactions));
    return all.filter((txn) => Math.abs(txn.amount) >= 0.005);
  });
  readonly #accountsById = memoLast(
    (accounts: readonly MonarchAccount[]) => new Map(accounts.map((account) => [account.id, account])),
  );
  readonly #owners = memoLast(ownersOf);
  readonly #ownerChoices = memoLast(ownerChoicesOf);
  readonly #knownOwners = memoLast(
    (filter: ReadonlySet<string>, known: ReadonlyMap<string, string>) =>
      new Set([...filter].filter((owner) => known.has(owner))),
  );
  readonly #lists = memoLast(
    (
      accounts: readonly MonarchAccount[],
      transactions: readonly MonarchTxn[],
      streams: readonly MonarchStream[],
    ): MonarchLists => ({ accounts, transactions, streams }),
  );
  readonly #listsOfOwners = memoLast(listsOfOwners);
  readonly #slots = { income: slotsOver("income"), expense: slotsOver("expense") };
  readonly #taxView = memoLast(taxViewOf);
  readonly #businesses = memoLast(businessNames);
  readonly #businessChoices = memoLast((accounts: readonly MonarchAccount[]) => {
    const ofBusinesses = accounts.filter((account) => account.businessId !== undefined);
    return new Map(ofBusinesses.map((account) => [account.businessId!, account.businessName ?? "Business"]));
  });
  readonly #fractions = memoLast(
    (shares: ReadonlyMap<string, number>) => new Map([...shares].map(([id, percent]) => [id, percent / 100])),
  );
}

const slotsOver = (kind: MonarchGroupType) =>
  memoLast(
    (
      transactions: readonly MonarchTxn[],
      categories: ReadonlyMap<string, MonarchCategory>,
      accounts: readonly MonarchAccount[],
    ) => slotsFor(groupWeights(categoryTotals(transactions, categories, accounts, kind), categories)),
  );
