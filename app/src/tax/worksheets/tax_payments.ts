import type { TaxPaymentKind } from "../../models/index.ts";
import type { MonarchTxn } from "../../monarch/index.ts";

/** Who takes income taxes, with how they are called in bank texts. */
const offices = {
  IRS: /\birs\b|internal revenue|treasury tax|usataxpymt|\beftps\b/i,
  NC: /\bnc ?dor\b|\b(n\.? ?c\.?|north carolina) dep(t|artment)\.? (of )?rev/i,
  DC: /\bdc otr\b|\b(office|ofc) (of )?tax (and|&) rev|\bd\.?c\.? tax\b/i,
  SC: /\bsc ?dor\b|\b(s\.? ?c\.?|south carolina) dep(t|artment)\.? (of )?rev/i,
} as const;
export type TaxOffice = keyof typeof offices;
/** All of these names have one of these parts, for which a text is searched much faster. */
const namePart = /irs|tax|rev|dor|eftps|otr/i;

/** The office to which a transaction paid tax. Money that came in, such as a refund, paid none. */
export function taxOfficePaid({ amount, text }: MonarchTxn): TaxOffice | undefined {
  if (amount >= 0 || !namePart.test(text)) return undefined;
  return (Object.keys(offices) as TaxOffice[]).find((office) => offices[office].test(text));
}

/** What a tax payment counts for. */
export interface PaymentUse {
  /** Undefined when only the payer can tell. */
  readonly kind: Exclude<TaxPaymentKind, "notTax"> | undefined;
  /** The tax year. */
  readonly year: number;
}

/** The return for which a tax payment counts, by its day and what it was marked as; undefined for none. */
export function taxPaymentFor(
  day: Temporal.PlainDate,
  marked: TaxPaymentKind | undefined,
): PaymentUse | undefined {
  const { year, month } = day;
  if (marked === "notTax") return undefined;
  if (marked === "priorYear") return { kind: "priorYear", year: year - 1 };
  // In April last year's balance is due, and the first estimate of this year.
  const kind = marked ?? (month === 4 ? undefined : "estimated");
  return { kind, year: month === 1 ? year - 1 : year };
}
