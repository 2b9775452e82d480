import type { CardBenefit } from "../../../models/index.ts";

/**
 * The benefit as its editor leaves it, without what the fields hold but no longer means anything. An effective value
 * without a period of its own follows the benefit's; an ongoing benefit has none to follow, so there it is a year's.
 */
export function withoutLeftovers(benefit: CardBenefit): CardBenefit {
  const { period, interval, value, effectiveValue, anniversary } = benefit;
  const isOngoing = period === "ongoing";
  const effective = benefit.effectivePeriod ?? (isOngoing ? "annual" : undefined);
  return benefit.copyWith({
    value: isOngoing ? undefined : value,
    effectivePeriod: effectiveValue === undefined ? undefined : effective,
    effectivePeriodCount: effectiveValue === undefined ? undefined : benefit.effectivePeriodCount,
    anniversary: anniversary && interval.repeats ? true : undefined,
  });
}
