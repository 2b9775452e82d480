import { sum } from "platform";
import type { LoanChain, LoanChains } from "./loan_chain.ts";
import { payOnce, toCents } from "./monthly_interest.ts";
import { alignment, type CountedTime, paymentsUntil } from "./payment_days.ts";

/** What the payments of some time come to on a loan's own schedule. */
export interface ScheduledYear {
  /** How many of them were made. */
  readonly payments: number;
  /** How many are still to come. */
  readonly toCome: number;
  readonly interest: number;
  readonly principal: number;
  /** Interest and principal of what was paid so far. */
  readonly repaid: number;
}

interface LoanTraces extends LoanChains {
  /** The days on which the lender was paid. */
  readonly paymentDays: readonly string[];
  /** Of a year, in percent. */
  readonly rate: number;
  readonly time: CountedTime;
}

/**
 * Goes through a loan's schedule, payment by payment. The balances tell where in it the loan stood, the days of the
 * payments when. Undefined unless there is one payment for each month, and no doubt what was owed before it: what else
 * changed the balance has to have been between two of them.
 */
export function scheduleYear({
  payment,
  chains,
  paymentDays,
  rate,
  time: { start, end, months },
}: LoanTraces): ScheduledYear | undefined {
  if (paymentDays.length === 0) return undefined;
  const known = paymentsUntil(end, paymentDays);
  const isCounted = (day: string) => day >= start && day < end;
  // What is paid again and again besides hides in every fall of the balance.
  if (known.others.filter(isCounted).length > 1) return undefined;

  const placed = chains.map((points) => endsOf(points, alignment(points, known)));
  /** What was owed before the payment of that number. */
  const balanceBefore = (number: number): number | undefined => {
    const index = placed.findLastIndex(({ first }) => first < number);
    const [chain, next] = [placed[index], placed[index + 1]];
    if (!chain || (next && number > chain.last)) return undefined;
    let { balance } = chain;
    for (let i = chain.first + 1; i < number; i++) balance = payOnce(balance, payment, rate).left;
    return balance;
  };
  const paid = [...known.days.entries()].flatMap(([number, day]) => {
    const before = isCounted(day) ? balanceBefore(number) : undefined;
    return before ? [{ isMade: number < known.made, ...payOnce(before, payment, rate) }] : [];
  });
  if (paid.length !== months.length) return undefined;
  const made = paid.filter(({ isMade }) => isMade);
  const besides = placed.map(({ first, date, balance }, i) => {
    const before = placed[i - 1];
    return before?.last === first && isCounted(date) ? before.left - balance : 0;
  });
  const ofOthers = sum(besides, (part) => part);
  return {
    payments: made.length,
    toCome: paid.length - made.length,
    interest: toCents(sum(paid, ({ interest }) => interest)),
    principal: toCents(sum(paid, ({ principal }) => principal) + ofOthers),
    repaid: toCents(sum(made, ({ interest, principal }) => interest + principal) + ofOthers),
  };
}

/** The numbers of the payments after which the first and the last balance of a chain were seen. */
function endsOf(points: LoanChain, first = Number.NaN) {
  const { balance: left, place } = points.at(-1)!;
  const { balance, date } = points[0];
  return { date, balance, first, last: first + place, left };
}
