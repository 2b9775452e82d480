import { now } from "platform";
import { BenefitUse, benefitUseIdFor, type CardBenefit, type CreditCard } from "../../models/index.ts";
import type { MonarchTxn } from "../../monarch/index.ts";

/**
 * The user's answer whether a statement credit is a use of a benefit. It also keeps the amount and day, so that
 * it counts on devices that don't have the transaction.
 */
export const creditUse = (
  { card, benefit }: { readonly card: CreditCard; readonly benefit: CardBenefit },
  credit: MonarchTxn,
  counts: boolean,
): BenefitUse =>
  new BenefitUse({
    id: benefitUseIdFor(benefit.id, credit.id),
    cardId: card.id,
    benefitId: benefit.id,
    monarchTxnId: credit.id,
    amount: Math.abs(credit.amount),
    usedOn: Temporal.PlainDate.from(credit.date),
    counts,
    addedAt: now(),
  });
