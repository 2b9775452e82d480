import { falling, groupBy, rising, roundHalfAway, sorted, sum } from "platform";
import { daysAfter, daysBetween } from "../days.ts";
import type { LoanBalance } from "./balance_on.ts";
import { monthlyInterest, payOnce, toCents } from "./monthly_interest.ts";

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
 * schedule the loan stood, and the days when. Undefined when they don't fit together.
 */
export function scheduleYear({
  history,
  paymentDays,
  rate,
  start,
  end,
}: LoanTraces): ScheduledYear | undefined {
  const balances = distinctBalances(history);
  const payment = usualPayment(balances, rate);
  if (payment === undefined || paymentDays.length === 0) return undefined;
  const chain = chainsOf(balances, payment, rate).findLast(
    (points) => points.length > 1 && points[0]!.date <= end,
  );
  if (!chain) return undefined;
  const { days, made } = paymentsUntil(end, paymentDays);
  const offset = alignment(chain, days);
  if (offset === undefined) return undefined;

  /** What was owed once the payment of that number was made. */
  function balanceAfter(place: number): number {
    let balance = chain![0]!.balance;
    for (let i = offset!; i < place; i++) balance = payOnce(balance, payment!, rate).left;
    for (let i = offset!; i > place; i--) balance = balanceBefore(payment!, balance, rate);
    return balance;
  }
  const paid = [...days.keys()]
    .filter((i) => days[i]! >= start && days[i]! < end)
    .map((i) => ({ isMade: i < made, before: balanceAfter(i - 1) }))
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

/** By day, without those that only repeat the one before. */
function distinctBalances(history: readonly LoanBalance[]): readonly LoanBalance[] {
  const distinct: LoanBalance[] = [];
  for (const { date, balance } of sorted(
    history,
    rising((point) => point.date),
  )) {
    const owed = toCents(Math.abs(balance));
    const last = distinct.at(-1);
    if (!last || Math.abs(last.balance - owed) > 0.005) distinct.push({ date, balance: owed });
  }
  return distinct;
}

/** The payment that explains more than one fall of the balance, and more than any other does. */
function usualPayment(balances: readonly LoanBalance[], rate: number): number | undefined {
  const payments = balances.slice(1).flatMap(({ balance }, i) => {
    const before = balances[i]!.balance;
    return before > balance ? [toCents(before - balance + monthlyInterest(before, rate))] : [];
  });
  const often = [...groupBy(payments, (payment) => payment).values()].filter((same) => same.length > 1);
  return sorted(
    often,
    falling((same) => same.length),
  )[0]?.[0];
}

interface ChainPoint extends LoanBalance {
  /** How many scheduled payments lie between the first point and this one. */
  readonly place: number;
}

/** Balances that scheduled payments lead to from one another. */
function chainsOf(balances: readonly LoanBalance[], payment: number, rate: number): readonly ChainPoint[][] {
  const chains: ChainPoint[][] = [];
  for (const point of balances) {
    const last = chains.at(-1)?.at(-1);
    const steps = last && paymentsBetween(last.balance, point.balance, payment, rate);
    if (steps === undefined) chains.push([{ ...point, place: 0 }]);
    else chains.at(-1)!.push({ ...point, place: last!.place + steps });
  }
  return chains;
}

/** Ten years without any balance in between are enough to look through. */
const mostSteps = 120;

function paymentsBetween(from: number, to: number, payment: number, rate: number): number | undefined {
  let balance = from;
  for (let steps = 1; steps <= mostSteps && balance > to - 1; steps++) {
    balance = payOnce(balance, payment, rate).left;
    if (Math.abs(balance - to) <= 0.02) return steps;
  }
  return undefined;
}

/** The days of payments, with those that are still to come before a day. */
function paymentsUntil(end: string, paymentDays: readonly string[]) {
  const days: string[] = [];
  for (const day of paymentDays.toSorted()) {
    // A second charge within the month is for the same payment.
    if (days.length === 0 || daysBetween(days.at(-1)!, day) >= 11) days.push(day);
  }
  const made = days.length;
  const last = Temporal.PlainDate.from(days.at(-1)!);
  const nextDay = () => last.add({ months: days.length - made + 1 }).toString();
  for (let day = nextDay(); day < end; day = nextDay()) days.push(day);
  return { days, made };
}

/** How early the balance may already have fallen. */
const earlyDays = 3;

/**
 * The number of the payment after which the first balance of the chain was seen: the one that puts every balance
 * between its own payment and the next, or misses that by the fewest days.
 */
function alignment(chain: readonly ChainPoint[], paymentDays: readonly string[]): number | undefined {
  const due = paymentDays.map((day) => daysAfter(day, -earlyDays));
  const missed = ({ date, place }: ChainPoint, offset: number) => {
    const [paid, next] = [due[offset + place], due[offset + place + 1]];
    const early = paid !== undefined && date < paid ? daysBetween(date, paid) : 0;
    const late = next !== undefined && date >= next ? daysBetween(next, date) + 1 : 0;
    return early + late;
  };
  const first = -chain.at(-1)!.place - 1;
  const offsets = Array.from({ length: paymentDays.length - first }, (_, i) => first + i);
  const costOf = (offset: number) => sum(chain, (point) => missed(point, offset));
  const best = sorted(offsets, rising(costOf))[0]!;
  return costOf(best) <= 3 * chain.length ? best : undefined;
}

/** The balance that one scheduled payment brings down to `after`. */
function balanceBefore(payment: number, after: number, rate: number): number {
  const estimate = roundHalfAway(((after + payment) / (rate / 1200 + 1)) * 100);
  const candidates = Array.from({ length: 11 }, (_, i) => (estimate - 5 + i) / 100);
  const fits = (balance: number) => Math.abs(payOnce(balance, payment, rate).left - after) < 0.005;
  return candidates.find(fits) ?? estimate / 100;
}
