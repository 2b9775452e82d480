import { roundHalfAway, sum } from "platform";
import type { LoanBalance } from "./balance_on.ts";
import { type LoanChain, loanChains } from "./loan_chain.ts";
import { payOnce, toCents } from "./monthly_interest.ts";
import { alignment, paymentsUntil } from "./payment_days.ts";

/** What the payments of some time come to on a loan's own schedule. */
export interface ScheduledYear {
  /** How many of them were made. */
  readonly payments: number;
  /** How many are still to come. */
  readonly toCome: number;
  /** One of them, interest and principal together. */
  readonly payment: number;
  readonly interest: number;
  readonly principal: number;
}

interface LoanTraces {
  /** Balances as they were seen now and then. */
  readonly history: readonly LoanBalance[];
  /** The days on which the lender was paid. */
  readonly paymentDays: readonly string[];
  /** Of a year, in percent. */
  readonly rate: number;
  /** The first day that counts, and the day after the last one. */
  readonly start: string;
  readonly end: string;
}

/**
 * Rebuilds a loan's schedule from a few balances and the days of the payments. The payment that explains most
 * falls of the balance is the scheduled one; the balances that it leads from one to the next tell where in the
 * schedule the loan stood, and the days when. Undefined when the latest of them don't fit together.
 */
export function scheduleYear(traces: LoanTraces): ScheduledYear | undefined {
  const { history, paymentDays, rate, start, end } = traces;
  const found = loanChains(history, rate, end);
  if (!found || paymentDays.length === 0) return undefined;
  const { payment, chains } = found;
  const known = paymentsUntil(end, paymentDays);
  const aligned = chains.map((points) => ({ first: points[0], offset: alignment(points, known) }));
  if (aligned.at(-1)?.offset === undefined) return undefined;
  const anchors = aligned.filter((anchor): anchor is Anchor => anchor.offset !== undefined);

  /** What was owed once the payment of that number was made, going by the balances known on a day. */
  const balanceAfter = (place: number, day: string) => {
    const { first, offset } = anchors.findLast((anchor) => anchor.first.date <= day) ?? anchors[0]!;
    let { balance } = first;
    for (let i = offset; i < place; i++) balance = payOnce(balance, payment, rate).left;
    for (let i = offset; i > place; i--) balance = balanceBefore(payment, balance, rate);
    return balance;
  };
  const paid = [...known.days.entries()]
    .filter(([, day]) => day >= start && day < end)
    .map(([i, day]) => ({ isMade: i < known.made, before: balanceAfter(i - 1, day) }))
    .filter(({ before }) => before > 0)
    .map(({ isMade, before }) => ({ isMade, ...payOnce(before, payment, rate) }));
  const payments = paid.filter(({ isMade }) => isMade).length;
  return {
    payments,
    toCome: paid.length - payments,
    payment,
    interest: toCents(sum(paid, ({ interest }) => interest)),
    principal: toCents(sum(paid, ({ principal }) => principal)),
  };
}

/** A balance, and the number of the payment after which it was seen. */
interface Anchor {
  readonly first: LoanChain[0];
  readonly offset: number;
}

/** The balance that one scheduled payment brings down to `after`. */
function balanceBefore(payment: number, after: number, rate: number): number {
  const estimate = roundHalfAway(((after + payment) / (rate / 1200 + 1)) * 100);
  const candidates = Array.from({ length: 11 }, (_, i) => (estimate - 5 + i) / 100);
  const fits = (balance: number) => Math.abs(payOnce(balance, payment, rate).left - after) < 0.005;
  return candidates.find(fits) ?? estimate / 100;
}
