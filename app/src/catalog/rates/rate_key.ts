import { oncePerRecord } from "platform";
import { CapPeriod, canonicalOf, type RewardRate } from "../../models/index.ts";

/**
 * What a rate says, whatever its id, its days and the wording of its cap. Everything that means all purchases
 * counts as one category; any other category goes by its words.
 */
export const rateKey = oncePerRecord((rate: RewardRate): string => {
  const words = rate.category.trim().toLowerCase();
  const category = canonicalOf(words) === "All" ? "all" : words;
  const cap = rate.spendCap;
  return [category, rate.rate, cap ? `${cap.amount}/${CapPeriod[cap.period].key}` : ""].join("|");
});

/** Whether two lists say the same, in any order. */
export function sameRates(a: readonly RewardRate[], b: readonly RewardRate[]): boolean {
  if (a.length !== b.length) return false;
  const [keys, others] = [a.map(rateKey).sort(), b.map(rateKey).sort()];
  return keys.every((key, index) => key === others[index]);
}
