import { falling, rising, roundHalfAway, sorted, sumMoney } from "platform";
import { value } from "../value.ts";
import type { Payment } from "./payment.ts";
import { type Service, ServiceKind } from "./service.ts";

/** The bands of the expenses tab, in their order. */
export const ExpenseBand = {
  unpaid: { heading: "UNPAID EXPENSES" },
  paid: { heading: "PAID EXPENSES" },
  reimbursed: { heading: "REIMBURSEMENTS" },
} as const;
export type ExpenseBand = keyof typeof ExpenseBand;

const serviceDay = (service: Service) => service.date?.toString();
const firstAdded = rising((service: Service) => service.addedAt.toString());

/** The oldest first, those without a date last. */
export const oldestServicesFirst = [rising(serviceDay), firstAdded];
const newestServicesFirst = [falling(serviceDay), firstAdded];

/** The services that one payment settled, or those of one provider that wait for a payment. */
export class ExpenseGroup extends value<{
  kind: ServiceKind;
  provider: string;
  /** As they are shown: what waits the longest first, but what was paid last first. */
  services: readonly Service[];
  payment: Payment | undefined;
  /** Dollars. */
  servicesTotal: number;
  earliestServiceDate: Temporal.PlainDate | undefined;
}>() {
  /** The first service gives the group its kind and provider. */
  static of(services: readonly [Service, ...Service[]], payment?: Payment): ExpenseGroup {
    const { kind, provider } = services[0];
    const inOrder = sorted(services, ...(payment ? newestServicesFirst : oldestServicesFirst));
    const dated = inOrder.filter((service) => service.date);
    return new ExpenseGroup({
      kind,
      provider,
      services: inOrder,
      payment,
      servicesTotal: sumMoney(inOrder, (service) => service.amount),
      earliestServiceDate: dated.at(payment ? -1 : 0)?.date,
    });
  }

  get band(): "unpaid" | "paid" {
    return this.payment ? "paid" : "unpaid";
  }

  get chargedTotal(): number {
    return this.payment?.amount ?? this.servicesTotal;
  }

  /** What was charged beyond the services; below 0 when it was less. */
  get fee(): number {
    return roundHalfAway(this.chargedTotal - this.servicesTotal, 2);
  }

  get hasFee(): boolean {
    return this.fee !== 0;
  }

  /** What the services came to: less than was billed for them when some was taken off. A fee isn't theirs. */
  get servicesPaid(): number {
    return Math.min(this.chargedTotal, this.servicesTotal);
  }

  get title(): string {
    return `${ServiceKind[this.kind].label} · ${this.provider}`;
  }
}
