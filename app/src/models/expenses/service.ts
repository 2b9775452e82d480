import { amount, day, list, moment, nested, oneOf, optional, record, text } from "orv_db";
import { Receipt } from "./receipt.ts";

/** The kinds of expenses. */
export const ServiceKind = {
  hsa: { label: "HSA" },
  other: { label: "Other" },
} as const;
export type ServiceKind = keyof typeof ServiceKind;

/** One billed service: a visit, a prescription, a bill. */
export class Service extends record("Service", {
  id: text,
  kind: oneOf(ServiceKind),
  provider: text,
  /** Dollars. */
  amount,
  date: optional(day),
  notes: optional(text),
  /** The payment that settled it. */
  paymentId: optional(text),
  receipts: optional(list(nested(Receipt))),
  addedAt: moment,
}) {
  get receiptList(): readonly Receipt[] {
    return this.receipts ?? [];
  }

  get hasReceipts(): boolean {
    return this.receiptList.length > 0;
  }
}
