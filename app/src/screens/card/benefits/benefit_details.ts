import type { CreditsUsed } from "../../../insights/index.ts";
import { type CardBenefit, type CreditCard, Formats } from "../../../models/index.ts";

/** What the card's page says below a benefit's name. `used` is there only where something tells of it. */
export function benefitDetails(
  { openedAt }: CreditCard,
  benefit: CardBenefit,
  used: CreditsUsed | undefined,
): string {
  const { effectiveValue, interval, worthInterval, anniversary, notes } = benefit;
  const details = [
    (effectiveValue === undefined ? interval : worthInterval).label,
    anniversary && interval.repeats && renewal(openedAt),
    used && usedText(benefit, used),
    listedText(benefit),
    notes,
  ];
  return details.filter(Boolean).join(" · ");
}

const renewal = (openedAt: Temporal.PlainDate | undefined) =>
  openedAt ? `from ${Formats.dayMonth(openedAt)}` : "from the open date (none set)";

function usedText({ id, annualValue = 0 }: CardBenefit, used: CreditsUsed): string | undefined {
  const dollars = used.usedOn(id);
  return dollars > 0 || annualValue > 0 ? `${Formats.money(dollars)} used past year` : undefined;
}

/** What the issuer says it is worth, where the user reckons with something else. */
function listedText(benefit: CardBenefit): string | undefined {
  const { value, effectiveValue, annualValue, annualEffectiveValue, interval } = benefit;
  if (value === undefined || effectiveValue === undefined || annualEffectiveValue === annualValue)
    return undefined;
  return `listed at ${Formats.money(value)} ${interval.label.toLowerCase()}`;
}
