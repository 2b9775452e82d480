import { falling, rising, roundHalfAway, roundInSum, sorted, sumMoney } from "platform";
import { BillingTerm } from "./billing_term.ts";
import type { SpendRow } from "./spend_row.ts";
import { SubscriptionKind } from "./subscription.ts";

export interface SpendKindTotal {
  readonly kind: SubscriptionKind;
  readonly count: number;
  readonly net: number;
}

/** What all rows that aren't canceled cost together; the amounts are dollars per `term`, and add up to the cent. */
export interface SpendTotals {
  readonly activeCount: number;
  readonly discountedCount: number;
  readonly canceledCount: number;
  readonly gross: number;
  readonly discounts: number;
  readonly net: number;
  readonly term: BillingTerm;
  /** The kinds that have an active row, the dearest first. */
  readonly kinds: readonly SpendKindTotal[];
}

const kindOrder = Object.keys(SubscriptionKind);

export const SpendTotals = {
  of(rows: readonly SpendRow[], term: BillingTerm): SpendTotals {
    const perTerm = BillingTerm[term].fromMonthly;
    const byKind = new Map<SubscriptionKind, { count: number; net: number }>();
    const counts = { activeCount: 0, discountedCount: 0, canceledCount: 0 };
    let monthlyDiscounts = 0;
    for (const { canceled, kind, monthlyCost, monthlyDiscount } of rows) {
      if (canceled) {
        counts.canceledCount++;
        continue;
      }
      counts.activeCount++;
      if (monthlyDiscount !== 0) counts.discountedCount++;
      monthlyDiscounts += monthlyDiscount;
      const { count, net } = byKind.get(kind) ?? { count: 0, net: 0 };
      byKind.set(kind, { count: count + 1, net: net + monthlyCost - monthlyDiscount });
    }
    const round = roundInSum();
    const kinds = sorted(
      Array.from(byKind, ([kind, total]) => ({ kind, ...total })),
      falling((total) => total.net),
      rising((total) => kindOrder.indexOf(total.kind)),
    ).map((total) => ({ ...total, net: round(perTerm(total.net)) }));
    const discounts = roundHalfAway(perTerm(monthlyDiscounts), 2);
    const net = sumMoney(kinds, (total) => total.net);
    return { ...counts, gross: roundHalfAway(net + discounts, 2), discounts, net, term, kinds };
  },
};
