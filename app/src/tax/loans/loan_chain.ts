import { falling, groupBy, sorted } from "platform";
import { daysBetween } from "../days.ts";
import { oldestFirst } from "../in_order.ts";
import type { LoanBalance } from "./balance_on.ts";
import { monthlyInterest, payOnce, toCents } from "./monthly_interest.ts";

/** A balance within a loan's schedule. */
export interface ChainPoint extends LoanBalance {
  /** How many scheduled payments lie between the first point and this one. */
  readonly place: number;
}

/** Balances that scheduled payments lead to from one another. */
export type LoanChain = readonly [ChainPoint, ...ChainPoint[]];

export interface LoanChains {
  /** The scheduled payment, interest and principal together. */
  readonly payment: number;
  /** In order; whatever else changes the balance ends one. */
  readonly chains: readonly LoanChain[];
}

/** Undefined when no payment explains the balances. */
export function loanChains(history: readonly LoanBalance[], rate: number): LoanChains | undefined {
  const balances = distinctBalances(history);
  const payment = usualPayment(balances, rate);
  return payment === undefined ? undefined : { payment, chains: chainsOf(balances, payment, rate) };
}

/** By day, without those that only repeat the one before. */
function distinctBalances(history: readonly LoanBalance[]): readonly LoanBalance[] {
  const distinct: LoanBalance[] = [];
  for (const { date, balance } of oldestFirst(history)) {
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
  const byNumber = sorted(
    often,
    falling((same) => same.length),
  );
  return byNumber[0]?.[0];
}

function chainsOf(balances: readonly LoanBalance[], payment: number, rate: number): readonly LoanChain[] {
  const chains: [ChainPoint, ...ChainPoint[]][] = [];
  for (const point of balances) {
    const last = chains.at(-1)?.at(-1);
    const steps = last && paymentsBetween(last, point, payment, rate);
    if (steps === undefined) chains.push([{ ...point, place: 0 }]);
    else chains.at(-1)!.push({ ...point, place: last!.place + steps });
  }
  return chains;
}

/** How many scheduled payments lead from one balance to the next; undefined when none do, or more than there can be. */
function paymentsBetween(
  from: LoanBalance,
  to: LoanBalance,
  payment: number,
  rate: number,
): number | undefined {
  const most = daysBetween(from.date, to.date) / 28 + 1;
  let { balance } = from;
  for (let steps = 1; steps <= most && balance > to.balance - 1; steps++) {
    balance = payOnce(balance, payment, rate).left;
    if (Math.abs(balance - to.balance) <= 0.02) return steps;
  }
  return undefined;
}
