import { rising, sorted } from "platform";
import { type CreditCard, value } from "../../models/index.ts";
import type { MonarchAccount } from "../../monarch/index.ts";
import { MonarchWallet } from "../cards/monarch_wallet.ts";

/** A credit account in Monarch that no card is linked to. */
export class AccountItem extends value<{
  account: MonarchAccount;
  wallet: MonarchWallet;
  cards: readonly CreditCard[];
}>() {
  get key(): string {
    return `account:${this.account.id}`;
  }

  /** The cards without a link that works, the one that the account most likely is first. */
  get candidates(): readonly CreditCard[] {
    const open = this.cards.filter((card) => !MonarchWallet.isLinked(card) || this.wallet.linkBroken(card));
    return this.wallet.cardCandidatesFor(this.account, open);
  }
}

/** Closed accounts last. */
export function accountItems(wallet: MonarchWallet, cards: readonly CreditCard[]): readonly AccountItem[] {
  const linked = new Set(cards.map((card) => wallet.accountFor(card)?.id));
  return sorted(
    wallet.creditAccounts.filter((account) => !linked.has(account.id)),
    rising((account) => account.closed),
  ).map((account) => new AccountItem({ account, wallet, cards }));
}
