import { asOne, moment, oneOf, optional, record, text } from "orv_db";

export const TaxPaymentKind = {
  estimated: { label: "Estimated payment" },
  priorYear: { label: "Last year's balance" },
  notTax: { label: "Not for this return" },
} as const;
export type TaxPaymentKind = keyof typeof TaxPaymentKind;

/** What a payment to a tax authority was for. */
export class TaxPaymentMark extends record("TaxPaymentMark", {
  txnId: text,
  ...asOne({
    kind: oneOf(TaxPaymentKind),
    taxpayerId: optional(text),
  }),
  addedAt: moment,
}) {}
