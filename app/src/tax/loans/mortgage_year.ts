import { sum } from "platform";
import { balanceOn, type LoanBalance } from "./balance_on.ts";
import { InterestHow } from "./interest_how.ts";
import { type BookedPayment, loanPayments, medianPayment } from "./loan_payments.ts";
import { monthlyInterest, payOnce } from "./monthly_interest.ts";
import { scheduleYear } from "./rebuilt_schedule.ts";

type Day = Temporal.PlainDate;

/** What is known of a loan and its year. */
export interface MortgageFacts {
  readonly year: number;
  readonly history: readonly LoanBalance[];
  /** Of a year, in percent. */
  readonly rate: number | undefined;
  /** The days on which the lender was paid, in any year. */
  readonly paymentDays: readonly string[];
  /** All that was paid to the lender in the year. */
  readonly paid: number;
  /** The interest of the 1098, for the whole loan. */
  readonly typed: number | undefined;
  /** The first and the last day on which the loan counts; only their months matter. */
  readonly from?: Day | undefined;
  readonly until?: Day | undefined;
}

/** Where a year's payments on a loan went, as far as that can be told. */
export interface MortgageYear {
  readonly interest: number | undefined;
  readonly principal: number | undefined;
  /** What the lender took for taxes and insurance. */
  readonly escrow: number | undefined;
  /** Undefined when the interest was typed, or isn't known. */
  readonly how: InterestHow | undefined;
}

export function mortgageYear(facts: MortgageFacts): MortgageYear {
  const { history, typed, paid } = facts;
  const time = countedTime(facts);
  if (!time) return { interest: undefined, principal: undefined, escrow: undefined, how: undefined };

  const found = facts.rate !== undefined && facts.rate > 0 ? estimate(facts, time, facts.rate) : undefined;
  const interest = typed ?? found?.interest;
  const principal = found?.principal ?? fallOfBalance(history, time);
  const isSplit = interest !== undefined && principal !== undefined && paid > 0;
  return {
    interest,
    principal,
    escrow: isSplit ? Math.max(0, paid - principal - interest) : undefined,
    how: typed === undefined ? found?.how : undefined,
  };
}

interface CountedTime {
  /** The first day of each month that counts. */
  readonly months: readonly string[];
  readonly start: string;
  /** The day after the last one. */
  readonly end: string;
}

function countedTime({ year, from, until }: MortgageFacts): CountedTime | undefined {
  if ((from && from.year > year) || (until && until.year < year)) return undefined;
  const first = from?.year === year ? from.month : 1;
  const last = until?.year === year ? until.month : 12;
  const firstDay = (month: number) => Temporal.PlainDate.from({ year, month, day: 1 });
  return {
    months: Array.from({ length: last - first + 1 }, (_, i) => firstDay(first + i).toString()),
    start: firstDay(first).toString(),
    end: firstDay(last).add({ months: 1 }).toString(),
  };
}

function fallOfBalance(history: readonly LoanBalance[], { start, end }: CountedTime): number | undefined {
  const lastOfYear = `${start.slice(0, 4)}-12-31`;
  const [before, after] = [
    balanceOn(history, start),
    balanceOn(history, end < lastOfYear ? end : lastOfYear),
  ];
  return before === undefined || after === undefined ? undefined : Math.max(0, before - after);
}

interface Estimate {
  readonly interest: number;
  readonly principal?: number;
  readonly how: InterestHow;
}

/** By the most exact way that the data allows. */
function estimate(facts: MortgageFacts, time: CountedTime, rate: number): Estimate | undefined {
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
  { history, year }: MortgageFacts,
  { months, start, end }: CountedTime,
  rate: number,
  booked: readonly BookedPayment[],
): Estimate {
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
  { history, year }: MortgageFacts,
  { months }: CountedTime,
  rate: number,
  reason: string,
): Estimate | undefined {
  const balances = months.map((day) => balanceOn(history, day)).filter((balance) => balance !== undefined);
  if (balances.length === 0) return undefined;
  const interest = sum(balances, (balance) => (balance * rate) / 100 / 12);
  return {
    interest,
    how: new InterestHow({ method: "monthly", rate, year, payments: 0, toCome: 0, reason }),
  };
}
