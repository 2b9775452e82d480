import { sum } from "platform";
import { balanceOn, type LoanBalance } from "./balance_on.ts";
import { InterestHow } from "./interest_how.ts";
import { type BookedPayment, loanPayments, medianPayment } from "./loan_payments.ts";
import { monthlyInterest, payOnce } from "./monthly_interest.ts";
import { scheduleYear } from "./rebuilt_schedule.ts";

/** What the bank data shows of a loan. */
export interface LoanFacts {
  readonly year: number;
  readonly history: readonly LoanBalance[];
  /** The days on which the lender was paid, in any year. */
  readonly paymentDays: readonly string[];
}

/** The months of a year in which a loan counts. */
export interface CountedTime {
  /** The first day of each month that counts. */
  readonly months: readonly string[];
  readonly start: string;
  /** The day after the last one. */
  readonly end: string;
}

export interface InterestEstimate {
  readonly interest: number;
  readonly principal?: number;
  readonly how: InterestHow;
}

/** By the most exact way that the data allows. */
export function estimateInterest(
  facts: LoanFacts,
  time: CountedTime,
  rate: number,
): InterestEstimate | undefined {
  const { history, paymentDays, year } = facts;
  const booked = loanPayments(history, rate);
  if (booked) {
    const reachesBack = history.some(({ date }) => date <= time.start);
    if (reachesBack) return byPayment(facts, time, rate, booked);
    return byMonth(facts, time, rate, "Monarch's daily history does not reach back to the start of the year");
  }
  const schedule = scheduleYear({ history, paymentDays, rate, ...time });
  if (schedule) {
    const { interest, principal, ...counts } = schedule;
    return {
      interest,
      principal,
      how: new InterestHow({ method: "rebuiltSchedule", rate, year, ...counts }),
    };
  }
  const why =
    paymentDays.length === 0
      ? "no payments to the lender were found to rebuild its schedule from"
      : "its schedule could not be rebuilt from what it recorded";
  return byMonth(facts, time, rate, `Monarch updates this loan's balance only now and then, and ${why}`);
}

/** Each payment as the lender booked it; those still to come as the usual one would go on. */
function byPayment(
  { history, year }: LoanFacts,
  { months, start, end }: CountedTime,
  rate: number,
  booked: readonly BookedPayment[],
): InterestEstimate {
  const paid = booked.filter(({ day }) => day >= start && day < end);
  const regular = paid.filter((payment) => payment.regular);
  let interest = sum(regular, ({ before }) => monthlyInterest(before, rate));
  let principal = sum(paid, ({ before, after }) => before - after);
  let toCome = 0;
  if (history.every(({ date }) => date < end)) {
    const usual = medianPayment(
      booked.filter((payment) => payment.regular),
      rate,
    )!;
    let balance = balanceOn(history, end)!;
    for (; regular.length + toCome < months.length && balance > 0; toCome++) {
      const next = payOnce(balance, usual, rate);
      interest += next.interest;
      principal += next.principal;
      balance = next.left;
    }
  }
  const how = new InterestHow({ method: "byPayment", rate, year, payments: regular.length, toCome });
  return { interest, principal, how };
}

/** From what was owed on the first day of each month; undefined when that is known for none. */
function byMonth(
  { history, year }: LoanFacts,
  { months }: CountedTime,
  rate: number,
  reason: string,
): InterestEstimate | undefined {
  const balances = months.map((day) => balanceOn(history, day)).filter((balance) => balance !== undefined);
  if (balances.length === 0) return undefined;
  const interest = sum(balances, (balance) => (balance * rate) / 100 / 12);
  return {
    interest,
    how: new InterestHow({ method: "monthly", rate, year, payments: 0, toCome: 0, reason }),
  };
}
