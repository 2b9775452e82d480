import { falling, now, rising, sorted, writeMoment } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import { type BonusStatus, CreditCard, SpendRow, Subscription } from "../../models/index.ts";
import { oncePerRecord } from "./once_per_record.ts";
import { StoreBase } from "./store_base.ts";

/** Names a Monarch account: by the last digits of its number when they are known, else by its id. */
export interface MonarchLink {
  readonly last4?: string | undefined;
  readonly accountId?: string | undefined;
}

/** Cards and subscriptions, and what both cost. */
export abstract class WalletStore extends StoreBase {
  /** Open cards first; among those the favourites, then the newest. */
  get cards(): readonly CreditCard[] {
    return this.records.view("cards", [this.records.all(CreditCard)], (cards) =>
      sorted(
        cards,
        rising((card) => card.closedAt !== undefined),
        falling((card) => card.favorite === true),
        falling((card) => card.openedAt?.toString()),
      ),
    );
  }

  get openCards(): readonly CreditCard[] {
    return this.cards.filter((card) => !card.closedAt);
  }

  card(id: string): CreditCard | undefined {
    return this.get(CorvaneDb.cardRoute(id), CreditCard);
  }

  saveCard(card: CreditCard): Promise<void> {
    return this.write(CorvaneDb.cardRoute(card.id), card);
  }

  deleteCard(id: string): Promise<void> {
    return this.remove(CorvaneDb.cardRoute(id));
  }

  setCardFavorite(card: CreditCard, favorite: boolean): Promise<void> {
    return this.patch(CorvaneDb.cardRoute(card.id), { favorite });
  }

  async setBonusStatus(card: CreditCard, bonusId: string, status: BonusStatus): Promise<void> {
    const current = this.card(card.id) ?? card;
    const resolvedAt = status === "pending" ? null : writeMoment(now());
    const signupBonuses = current.signupBonuses.map((bonus) =>
      bonus.id === bonusId ? bonus.copyWithJson({ status, resolvedAt }) : bonus,
    );
    await this.saveCard(current.copyWith({ signupBonuses }));
  }

  /** Gives a Monarch account to one card, or to none, and takes it from every other. */
  linkMonarchAccount({ last4, accountId }: MonarchLink, card: CreditCard | undefined): Promise<void> {
    const holdsIt = (other: CreditCard) =>
      isSame(last4, other.last4) || isSame(accountId, other.monarchAccountId);
    return this.together((store) => {
      const others = store.cards.filter((other) => holdsIt(other) && other.id !== card?.id);
      const isNews = card && (card.last4 !== last4 || card.monarchAccountId !== accountId);
      return [
        ...others.map((other) => store.#link(other, {})),
        ...(isNews ? [store.#link(card, { last4, accountId })] : []),
      ];
    });
  }

  #link(card: CreditCard, { last4, accountId }: MonarchLink): Promise<void> {
    const link = { last4: last4 ?? null, monarchAccountId: accountId ?? null };
    return this.patch(CorvaneDb.cardRoute(card.id), link);
  }

  /** Live ones first, the most expensive at the top. */
  get subscriptions(): readonly Subscription[] {
    return this.records.view("subscriptions", [this.records.all(Subscription)], (subscriptions) =>
      sorted(
        subscriptions,
        rising((subscription) => subscription.canceledAt !== undefined),
        falling((subscription) => subscription.netMonthlyCost),
        rising((subscription) => subscription.name.toLowerCase()),
      ),
    );
  }

  subscription(id: string): Subscription | undefined {
    return this.get(CorvaneDb.subscriptionRoute(id), Subscription);
  }

  /** A recurring charge in Monarch belongs to one subscription: the others let go of it. */
  async saveSubscription(subscription: Subscription): Promise<void> {
    const { id, monarchMerchantId: merchant } = subscription;
    const others = this.subscriptions.filter(
      (other) => other.id !== id && isSame(merchant, other.monarchMerchantId),
    );
    const save = (store: this) => store.write(CorvaneDb.subscriptionRoute(id), subscription);
    if (others.length === 0) return save(this);
    await this.together((store) => [
      ...others.map(({ id }) => store.patch(CorvaneDb.subscriptionRoute(id), { monarchMerchantId: null })),
      save(store),
    ]);
  }

  linkSubscription(subscription: Subscription, merchantId: string | undefined): Promise<void> {
    return this.saveSubscription(subscription.copyWithJson({ monarchMerchantId: merchantId ?? null }));
  }

  deleteSubscription(id: string): Promise<void> {
    return this.remove(CorvaneDb.subscriptionRoute(id));
  }

  /** The subscriptions and the cards' annual fees, the most expensive first and canceled ones last. */
  get spendRows(): readonly SpendRow[] {
    return this.records.view("spendRows", [this.subscriptions, this.cards], (subscriptions, cards) => {
      const withFee = cards.filter((card) => !card.closedAt && !card.corporate && (card.annualFee ?? 0) > 0);
      return sorted(
        [...subscriptions.map(rowOf), ...withFee.map(rowOfCard)],
        rising((row) => row.canceled),
        falling((row) => row.netMonthly),
        rising((row) => row.name.toLowerCase()),
      );
    });
  }

  /** What the record at a route is called, for a card or a subscription that grants a discount. */
  sourceName(route: string): string | undefined {
    if (route.startsWith("card/")) return this.get(route, CreditCard)?.displayTitle;
    if (route.startsWith("subscription/")) return this.get(route, Subscription)?.name;
    return undefined;
  }
}

const isSame = (wanted: string | undefined, held: string | undefined) =>
  wanted !== undefined && wanted === held;

const rowOf = oncePerRecord(SpendRow.of);
const rowOfCard = oncePerRecord(SpendRow.ofCard);
