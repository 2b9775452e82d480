import { type RateEdit, sameRates, withEditedRates } from "../../../catalog/index.ts";
import { type CreditCard, RewardRate } from "../../../models/index.ts";
import type { RatePair } from "./rate_pairs.ts";

type Rates = readonly RewardRate[];

/**
 * The card with its rates as the user has edited them. Once they say the same as the catalog's, the card follows the
 * catalog again.
 */
export function withOwnRates(
  card: CreditCard,
  rates: Rates,
  now: Temporal.PlainDateTime,
  { catalog, ...edit }: RateEdit & { readonly catalog: Rates | undefined },
): CreditCard {
  const edited = withEditedRates(card, rates, now, edit);
  return catalog && sameRates(edited.rewards, catalog)
    ? edited.copyWith({ catalogRewards: catalog })
    : edited;
}

/** The card's rates with the catalog's side of the pair in place of its own. */
export function withCatalogSide(rates: Rates, { mine, catalog }: RatePair): Rates {
  if (!catalog) return rates;
  if (!mine) return [...rates, catalog];
  // The same rate in other words: so its old terms go into the card's past, with their days.
  const { id, since, until } = mine;
  const taken = new RewardRate({ ...catalog, id, since, until });
  return rates.map((rate) => (rate.id === id ? taken : rate));
}

/**
 * The rate as it is saved: without an amount there is no cap, whatever its period. Then the words that told the cap
 * when the rate was opened go with it, or it would be read from them again.
 */
export function withEnteredCap(edited: RewardRate, opened: RewardRate | undefined): RewardRate {
  if (edited.hasStructuredCap) return edited;
  const isRemoved = edited.spendCap && edited.spendCap.text === opened?.spendCap?.text;
  return edited.copyWith({
    capAmount: undefined,
    capPeriod: undefined,
    ...(isRemoved && { cap: undefined }),
  });
}
