import type { MoneySide } from "./money_side.ts";
import { yearOf } from "./movement.ts";

/** The last year whose returns were filed by what releases before this one told from a pension. */
const lastFiled = 2025;

/**
 * Whether what arrives month after month under a pension's name was already known as what had left an account. A filed
 * year stays as it was until somebody says what it is. This can go once nobody corrects the return of 2025 any more.
 */
export const countedOnce = (out: MoneySide, into: MoneySide): boolean =>
  yearOf(into.txn) > lastFiled || isUsualShare(out, into) || isNamed(out, into);

const isUsualShare = (out: MoneySide, into: MoneySide) =>
  [1, 0.9, 0.8].some((share) => Math.abs(into.size - out.size * share) < 1);

const ofAnyPlan =
  /^(retirement|pension|annuity|plan|savings|fund|bank|trust|traditional|rollover|life|financial)$/;

function isNamed({ of }: MoneySide, { txn }: MoneySide): boolean {
  const { institution = "", name } = of!.account;
  const words = `${institution} ${name}`.toLowerCase().match(/[a-z]{4,}/g) ?? [];
  return words.some((word) => !ofAnyPlan.test(word) && txn.text.toLowerCase().includes(word));
}
