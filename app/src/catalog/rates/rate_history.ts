import type { CreditCard, RewardRate } from "../../models/index.ts";
import { rateKey } from "./rate_key.ts";

/** In seconds: whoever changes a younger rate, or one of a younger card, most likely corrects a mistake. */
const settledAfter = 2_592_000;

/** The card with other rates from a day on. Those that it has already go on, those that it loses go into its past. */
export function withReplacedRates(
  card: CreditCard,
  newRates: readonly RewardRate[],
  day: Temporal.PlainDate,
): CreditCard {
  const held = new Map(card.rewards.map((rate) => [rateKey(rate), rate]));
  const wanted = new Set(newRates.map(rateKey));
  const rewards = newRates.map((rate) => {
    const before = held.get(rateKey(rate));
    // A rate that goes on stays the same one, or what somebody types into it elsewhere would be lost.
    return before
      ? rate.copyWith({ id: before.id, since: before.since })
      : rate.copyWith({ id: `${rate.id} ${day}`, since: day });
  });
  const ended = card.rewards.filter((rate) => !wanted.has(rateKey(rate)));
  return withEnded(card.copyWith({ rewards }), ended, day);
}

export interface RateEdit {
  /** The day from which on the edited rates hold; today, unless given. */
  readonly changedOn?: Temporal.PlainDate | undefined;
  /** Whether the old rates never held. Unless given, each rate's age decides. */
  readonly correction?: boolean | undefined;
}

/** The card with its rates as the user has edited them. What changed goes into its past, unless it was a mistake. */
export function withEditedRates(
  card: CreditCard,
  editedRates: readonly RewardRate[],
  now: Temporal.PlainDateTime,
  { changedOn = now.toPlainDate(), correction }: RateEdit = {},
): CreditCard {
  const edited = new Map(editedRates.map((rate) => [rate.id, rate]));
  const ended = card.rewards.filter((rate) => {
    const after = edited.get(rate.id);
    if (after && rateKey(after) === rateKey(rate)) return false;
    return !(correction ?? suggestsCorrection(card, rate, now));
  });
  const endedIds = new Set(ended.map((rate) => rate.id));
  const rewards = editedRates.map((rate) => (endedIds.has(rate.id) ? startingOn(rate, changedOn) : rate));
  return withEnded(card.copyWith({ rewards }), ended, changedOn);
}

/** Whether an edit of this rate more likely corrects a mistake than tells of new terms. */
export function suggestsCorrection(card: CreditCard, rate: RewardRate, now: Temporal.PlainDateTime): boolean {
  const isSettled = (since: Temporal.PlainDateTime) => since.until(now).total("seconds") >= settledAfter;
  if (!isSettled(card.addedAt)) return true;
  return rate.since !== undefined && !isSettled(rate.since.toPlainDateTime());
}

const startingOn = (rate: RewardRate, day: Temporal.PlainDate | undefined): RewardRate =>
  rate.copyWith({ since: day });

function withEnded(card: CreditCard, ended: readonly RewardRate[], until: Temporal.PlainDate): CreditCard {
  if (ended.length === 0) return card;
  return card.copyWith({
    pastRewards: [...card.pastRateList, ...ended.map((rate) => rate.copyWith({ until }))],
  });
}
