import { roundHalfAway, sum } from "platform";
import { value } from "../value.ts";
import type { ExpenseGroup } from "./expense_group.ts";
import type { Reimbursement } from "./reimbursement.ts";
import type { ServiceKind } from "./service.ts";
import { type DatedAmount, untaxedGrowth } from "./untaxed_growth.ts";

const toCents = (amount: number) => roundHalfAway(amount, 2);

/** The percentage that a fraction is, with two decimals at most: 0.0725 gives 7.25. */
export const percentOf = (fraction: number): number => roundHalfAway(fraction * 10_000) / 100;

/** The totals of one kind of expenses, in dollars. */
export class ExpenseTotals extends value<{
  unpaid: number;
  /** What paid services came to, without fees. */
  paid: number;
  /** What payments charged beyond their services. */
  fees: number;
  reimbursed: number;
  /** What paying health expenses oneself first is projected to save; 0 for other kinds. */
  growth: number;
  /** The yearly return that is assumed, as a fraction. */
  apy: number;
  /** What a card earns, as a fraction. */
  rewardRate: number;
  isHsa: boolean;
}>() {
  /** Takes the groups and reimbursements of one kind. */
  static of(
    groups: readonly ExpenseGroup[],
    reimbursements: readonly Reimbursement[],
    kind: ServiceKind,
    { apy, rewardRate, today }: { apy: number; rewardRate: number; today: Temporal.PlainDate },
  ): ExpenseTotals {
    const total = { unpaid: 0, paid: 0, fees: 0, paidFromHsa: 0, paidByCard: 0 };
    const outlays: DatedAmount[] = [];
    for (const { payment, servicesTotal, servicesPaid, fee, kind: ofGroup } of groups) {
      if (!payment) {
        total.unpaid += servicesTotal;
        continue;
      }
      total.paid += servicesPaid;
      total.fees += Math.max(0, fee);
      if (payment.paidFromHsa) {
        total.paidFromHsa += servicesPaid;
        continue;
      }
      if (ofGroup === "hsa") outlays.push({ date: payment.date, amount: servicesPaid });
      if (payment.cardId !== undefined) total.paidByCard += payment.amount;
    }
    const isHsa = kind === "hsa";
    return new ExpenseTotals({
      unpaid: toCents(total.unpaid),
      paid: toCents(total.paid),
      fees: toCents(total.fees),
      reimbursed: toCents(sum(reimbursements, ({ amount }) => amount) + total.paidFromHsa),
      growth: isHsa ? untaxedGrowth(outlays, reimbursements, apy, today) + total.paidByCard * rewardRate : 0,
      apy,
      rewardRate,
      isHsa,
    });
  }

  /** What was paid and hasn't come back. */
  get toClaim(): number {
    return this.availableTo(undefined);
  }

  /** What a reimbursement may be of: all that is out without it. */
  availableTo(reimbursement: Reimbursement | undefined): number {
    return Math.max(0, toCents(this.paid - this.reimbursed + (reimbursement?.amount ?? 0)));
  }

  get overReimbursed(): number {
    return Math.max(0, toCents(this.reimbursed - this.paid));
  }

  /** Everything that was billed, charged or paid back. */
  get tracked(): number {
    return toCents(this.unpaid + this.fees + Math.max(this.paid, this.reimbursed));
  }

  get apyPercent(): number {
    return percentOf(this.apy);
  }

  get rewardPercent(): number {
    return percentOf(this.rewardRate);
  }
}
