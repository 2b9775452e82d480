import type { CreditCard, RewardKind } from "../../../models/index.ts";

/** The card paid in another kind. Its bonuses go along from points to miles and back; dollars are another amount. */
export function withRewardKind(card: CreditCard, kind: RewardKind): CreditCard {
  const before = card.rewardKind;
  if (before === "cash" || kind === "cash") return card.copyWith({ rewardKind: kind });
  const signupBonuses = card.signupBonuses.map((bonus) =>
    bonus.kind === before ? bonus.copyWith({ kind }) : bonus,
  );
  return card.copyWith({ rewardKind: kind, signupBonuses });
}
