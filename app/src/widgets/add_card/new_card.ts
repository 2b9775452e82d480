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
  /** Undefined until the user has chosen one: the product knows it, too. */
  readonly network?: CardNetwork | undefined;
  readonly holder?: CardHolder | undefined;
  /** The product that was picked; it stays while the user words the name otherwise. */
  readonly picked?: CatalogEntry | undefined;
}

/** The card with what its product knows. */
export interface FilledCard extends NewCard {
  readonly network: CardNetwork;
  readonly holder: CardHolder;
  /** The product whose fees, rates and benefits it starts with. */
  readonly product: CatalogEntry | undefined;
}

export function newCard({ entry, bank = "", name = "" }: AddCardSeed, catalog: Catalog): NewCard {
  const known = entry ?? (bank && name ? catalog.guess(bank, name) : undefined);
  const card = { id: CardId.create(), bank: entry?.bank ?? bank, name };
  return known ? withPickedName(card, known.name, catalog) : card;
}

/** A product whose name was typed in full is as good as picked. */
export function filledIn(card: NewCard, catalog: Catalog): FilledCard {
  const product = catalog.find(card.bank, card.name) ?? card.picked;
  const { network = product?.network ?? "visa", holder = product?.isBusiness ? "business" : "personal" } =
    card;
  return { ...card, product, network, holder };
}

/** The product that is picked decides on the network, and on who it is for; only an employer's card stays one. */
export function withPickedName(card: NewCard, name: string, catalog: Catalog): NewCard {
  const picked = catalog.find(card.bank, name);
  const { network, holder } = picked ? card : filledIn(card, catalog);
  return {
    ...card,
    name,
    picked,
    network: picked?.network ? undefined : network,
    holder: picked && holder === "personal" ? undefined : holder,
  };
}

/** Another issuer has other products. */
export function withPickedBank(card: NewCard, bank: string, catalog: Catalog): NewCard {
  const isSame = card.picked?.bank.toLowerCase() === bank.trim().toLowerCase();
  return card.picked && !isSame ? withPickedName({ ...card, bank }, card.name, catalog) : { ...card, bank };
}

/** The record to save. */
export function cardFrom(card: FilledCard, seed: AddCardSeed, addedAt: Temporal.PlainDateTime): CreditCard {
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
