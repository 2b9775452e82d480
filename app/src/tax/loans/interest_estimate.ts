import { sum } from "platform";
import { daysBetween } from "../days.ts";
import { oldestFirst } from "../in_order.ts";
import { balanceOn, type LoanBalance } from "./balance_on.ts";
import { InterestHow } from "./interest_how.ts";
import { loanChains } from "./loan_chain.ts";
import { type CountedTime, daysSeen } from "./payment_days.ts";
import { rateOn } from "./rate_on.ts";
import { scheduleYear } from "./scheduled_year.ts";

/** What the bank data shows of a loan. */
export interface LoanFacts {
  readonly year: number;
  readonly history: readonly LoanBalance[];
  /** The days on which the lender was paid, in any year. */
  readonly paymentDays: readonly string[];
}

export interface InterestEstimate {
  readonly interest: number;
  readonly principal?: number;
  /** Interest and principal of what was paid so far, where that is told payment by payment. */
  readonly repaid?: number;
  readonly how: InterestHow;
}

/** Payment by payment where the data leaves no doubt about them, else by month. */
export function estimateInterest(
  facts: LoanFacts,
  time: CountedTime,
  rateToday: number,
): InterestEstimate | undefined {
  const { history, paymentDays, year } = facts;
  const rateAfter = rateOn(history, rateToday);
  const rate = rateAfter(time.months.at(-1)!);
  const schedule = loanChains(history, rate);
  if (schedule) {
    const ways = [
      { method: "byPayment", days: daysSeen(schedule.chains, paymentDays, time) },
      { method: "rebuiltSchedule", days: paymentDays, payment: schedule.payment },
    ] as const;
    for (const { days = [], ...way } of ways) {
      const found = scheduleYear({ ...schedule, paymentDays: days, rate, time });
      if (!found) continue;
      const { interest, principal, repaid, ...counts } = found;
      return { interest, principal, repaid, how: new InterestHow({ ...way, rate, year, ...counts }) };
    }
  }
  return byMonth(facts, time, rateAfter);
}

/** From what was owed on the first day of each month; undefined when nothing is known of the time. */
function byMonth(
  facts: LoanFacts,
  time: CountedTime,
  rateAfter: (day: string) => number,
): InterestEstimate | undefined {
  const { history, year } = facts;
  const [first] = oldestFirst(history);
  if (!first || first.date >= time.end) return undefined;
  // The loan of a home that was bought in the year began with it; any other one was only seen late.
  const before = isWholeYear(time) ? Math.abs(first.balance) : 0;
  const months = time.months.map((day) => {
    const rate = rateAfter(day);
    return { rate, interest: ((balanceOn(history, day) ?? before) * rate) / 100 / 12 };
  });
  const interest = sum(months, (month) => month.interest);
  const [rateBefore, rate] = [months[0]!.rate, months.at(-1)!.rate];
  const reason = whyByMonth(facts, time, first.date);
  return {
    interest,
    how: new InterestHow({ method: "monthly", rate, rateBefore, year, payments: 0, toCome: 0, reason }),
  };
}

const isWholeYear = ({ start }: CountedTime) => start.endsWith("-01-01");

function whyByMonth({ history, paymentDays }: LoanFacts, time: CountedTime, first: string): string {
  const dates = history.map(({ date }) => date).toSorted();
  const isDaily = dates.every((date, i) => i === 0 || daysBetween(dates[i - 1]!, date) <= 7);
  if (first > time.start) {
    return isWholeYear(time)
      ? `Monarch's ${isDaily ? "daily " : ""}history does not reach back to the start of the year: its first balance stands for the months before, so this is only about what the 1098 says`
      : "The first payment on a new loan comes a month or two after it, so the 1098 can differ by a month's interest";
  }
  const near = "so at an unchanged rate this is mostly within 1% of the 1098, not exact";
  if (isDaily) return `The balance does not fall by the same payment each month, ${near}`;
  const why =
    paymentDays.length === 0
      ? "no payments to the lender were found to rebuild its schedule from"
      : "its schedule could not be rebuilt from what it recorded";
  return `Monarch updates this loan's balance only now and then, and ${why}, ${near}`;
}
