import { type CardCatalog, catalogRates } from "../../catalog/index.ts";
import {
  CardBenefit,
  type CardHolder,
  CardId,
  type CardNetwork,
  type CatalogEntry,
  CreditCard,
  RewardRate,
} from "../../models/index.ts";

/** What is known already of a card that is to be added; a product says more than the texts. */
export interface AddCardSeed {
  readonly bank?: string | undefined;
  readonly name?: string | undefined;
  readonly entry?: CatalogEntry | undefined;
  readonly last4?: string | undefined;
  readonly monarchAccountId?: string | undefined;
  readonly creditLimit?: number | undefined;
}

type Catalog = Pick<CardCatalog, "find" | "guess">;

/** A card while it is being added. */
export interface NewCard {
  readonly id: CardId;
  readonly bank: string;
  readonly name: string;
  readonly network: CardNetwork;
  readonly holder: CardHolder;
  /** The product whose fees, rates and benefits it starts with. */
  readonly product: CatalogEntry | undefined;
}

export function newCard({ entry, bank = "", name = "" }: AddCardSeed, catalog: Catalog): NewCard {
  const known = entry ?? (bank && name ? catalog.guess(bank, name) : undefined);
  const card: NewCard = {
    id: CardId.create(),
    bank: entry?.bank ?? bank,
    name: known?.name ?? name,
    network: "visa",
    holder: "personal",
    product: undefined,
  };
  return known ? withPickedName(card, card.name, catalog) : card;
}

/** A name that was picked, not just typed, decides on the product, which knows the card's network and who it is for. */
export function withPickedName(card: NewCard, name: string, catalog: Catalog): NewCard {
  const product = catalog.find(card.bank, name);
  return {
    ...card,
    name,
    product,
    network: product?.network ?? card.network,
    holder: product?.isBusiness && card.holder === "personal" ? "business" : card.holder,
  };
}

/** Another issuer has other products. */
export function withPickedBank(card: NewCard, bank: string, catalog: Catalog): NewCard {
  const isSame = card.product?.bank.toLowerCase() === bank.trim().toLowerCase();
  return card.product && !isSame ? withPickedName({ ...card, bank }, card.name, catalog) : { ...card, bank };
}

/** The record to save. */
export function cardFrom(card: NewCard, seed: AddCardSeed, addedAt: Temporal.PlainDateTime): CreditCard {
  const { id, network, holder, product } = card;
  const productRates = product && product.rates.length > 0 ? catalogRates(product) : undefined;
  return new CreditCard({
    id,
    bank: card.bank.trim(),
    name: card.name.trim(),
    network,
    isBusiness: holder === "business",
    corporate: holder === "corporate",
    annualFee: product?.annualFee,
    foreignTxnFee: product?.fxFeePercent,
    creditLimit: seed.creditLimit,
    last4: seed.last4,
    monarchAccountId: seed.monarchAccountId,
    rewardKind: product?.rewardKind ?? "points",
    catalogId: product?.id,
    rewards: productRates ?? [new RewardRate({ id: crypto.randomUUID(), category: "All", rate: 1 })],
    catalogRewards: productRates,
    benefits: (product?.benefits ?? []).map(
      ({ name, value, period }) => new CardBenefit({ id: crypto.randomUUID(), name, value, period }),
    ),
    signupBonuses: [],
    addedAt,
  });
}
