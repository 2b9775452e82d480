import { type CatalogEntry, type CreditCard, RewardRate } from "../../models/index.ts";
import { rateKey, sameRates } from "./rate_key.ts";

/** A product's rates as a card takes them over. Two devices that do so have the same ones, each under what it says. */
export const catalogRates = (entry: CatalogEntry): readonly RewardRate[] =>
  entry.rates.map(({ category, rate, cap, capAmount, capPeriod }) => {
    const taken = new RewardRate({ id: "", category, rate, cap, capAmount, capPeriod });
    return taken.copyWith({ id: rateKey(taken) });
  });

/** How a card's rates compare with those of its product. */
export interface CatalogRateStatus {
  readonly rates: readonly RewardRate[];
  /** The card has other rates than the product. */
  readonly customized: boolean;
  /** The product has other rates than when the card last followed it. */
  readonly catalogChanged: boolean;
}

export const CatalogRateStatus = {
  /** Nothing for a card whose product is unknown, or known without rates. */
  of(card: CreditCard, entry: CatalogEntry | undefined): CatalogRateStatus | undefined {
    if (!entry || entry.rates.length === 0) return undefined;
    const rates = catalogRates(entry);
    const { rewards, catalogRewards } = card;
    return {
      rates,
      customized: !sameRates(rewards, rates),
      catalogChanged: catalogRewards !== undefined && !sameRates(catalogRewards, rates),
    };
  },
};
