import { sum } from "platform";
import type { DatedAmount } from "../dated_amount.ts";
import { incomeOfSale } from "../sales/property_sale.ts";
import { stateCode } from "../state_code.ts";
import { residencyIn, splitsIn } from "../worksheets/residency.ts";
import type { SplitSpan, StateSpan } from "../worksheets/state_spans.ts";
import { countedParts } from "./counted_parts.ts";
import { type EarnedWages, earnedWages } from "./earned_wages.ts";
import type { StateFacts } from "./state_facts.ts";

/** One year of a life between states: how long in each, and what was earned where. */
export class StateYear {
  readonly facts: StateFacts;
  readonly yearDays: number;
  /** The runs of days lived in a known state. */
  readonly livedSpans: readonly StateSpan[];
  /** The runs of living in one state and working in another that taxes the wages. */
  readonly splits: readonly SplitSpan[];
  readonly wages: EarnedWages;
  readonly datedTotal: number;
  /** The part of the other income that is a state's tax refund. */
  readonly refundInIncome: number;
  /** The gains whose day is known, as far as the federal return counts them. */
  readonly datedGains: number;
  readonly #gainCounted: (gain: number) => number;
  readonly #rentalCounted: (net: number) => number;

  constructor(facts: StateFacts) {
    const { year, addresses, jobs, federal, inputs, rentals, datedIncome, datedGains } = facts;
    this.facts = facts;
    this.yearDays = Temporal.PlainDate.from({ year, month: 1, day: 1 }).daysInYear;
    this.livedSpans = residencyIn(year, addresses).filter(({ state }) => state !== undefined);
    this.splits = splitsIn(year, addresses, jobs).filter(({ workStateExempt }) => !workStateExempt);
    this.wages = earnedWages(facts);
    this.datedTotal = sum(datedIncome, ({ amount }) => amount);
    this.refundInIncome = Math.min(inputs.stateTaxRefund, Math.max(0, federal.otherIncome));
    const gains = datedGains.map(({ amount }) => amount);
    const others = federal.parts.capitalGains - sum(gains, (gain) => gain);
    this.#gainCounted = countedParts([...gains, others], federal.capitalGain);
    this.datedGains = sum(gains, this.#gainCounted);
    this.#rentalCounted = countedParts(
      rentals.map(({ rents, expenses }) => rents - expenses),
      federal.rental,
    );
  }

  spansIn(state: string): readonly StateSpan[] {
    return this.livedSpans.filter((span) => span.state === state);
  }

  daysIn(state: string): number {
    return sum(this.spansIn(state), ({ days }) => days);
  }

  /** The part of the year that was lived in the state. */
  shareOf(state: string): number {
    return this.daysIn(state) / this.yearDays;
  }

  wagesWhile(state: string): number {
    return sum(this.wages.lived, ({ live, amount }) => (live === state ? amount : 0));
  }

  /** Wages for work in the state while living in another, where the state taxes them. */
  wagesWorkedIn(state: string): number {
    return sum(this.wages.away, ({ work, amount }) => (work === state ? amount : 0));
  }

  /** Wages earned while living in one state, for work in another that taxes them. */
  wagesAway(from: string, state: string): number {
    return sum(this.wages.away, ({ live, work, amount }) => (live === from && work === state ? amount : 0));
  }

  /** Interest and dividends that came on a day of living in the state. */
  datedWhile(state: string): number {
    return sum(this.#while(state, this.facts.datedIncome), ({ amount }) => amount);
  }

  /** What the federal return counts of the gains and losses made on a day of living in the state. */
  gainsWhile(state: string): number {
    return sum(this.#while(state, this.facts.datedGains), ({ amount }) => this.#gainCounted(amount));
  }

  /** What is taxed of the withdrawals and conversions made on a day of living in the state. */
  withdrawnWhile(state: string): number {
    return sum(this.#while(state, this.facts.datedWithdrawals), ({ amount }) => amount);
  }

  #while(state: string, dated: readonly DatedAmount[]): readonly DatedAmount[] {
    const spans = this.spansIn(state).map(({ from, to }) => ({ from: from.toString(), to: to.toString() }));
    return dated.filter(({ date }) => spans.some(({ from, to }) => date >= from && date <= to));
  }

  rentalsIn(state: string): number {
    const here = this.facts.rentals.filter(({ property }) => stateCode(property.state) === state);
    return sum(here, ({ rents, expenses }) => this.#rentalCounted(rents - expenses));
  }

  soldIn(state: string): number {
    return sum(
      this.facts.sales.filter((sold) => stateCode(sold.state) === state),
      incomeOfSale,
    );
  }

  /** What property in the state brought in. */
  rentIn(state: string): number {
    return this.rentalsIn(state) + this.soldIn(state);
  }

  /** What the state can tax of the time in which its taxpayer lived elsewhere. */
  sourcedAway(state: string): number {
    return this.rentIn(state) * (1 - this.shareOf(state)) + this.wagesWorkedIn(state);
  }

  withheldIn(state: string): number {
    const boxes = this.facts.w2s.flatMap(({ states }) => states);
    const fromWages = sum(boxes, (box) => (stateCode(box.state) === state ? box.withheld : 0));
    const fromRetirement = this.facts.inputs.retirementWithheld.filter((it) => it.state === state);
    return fromWages + sum(fromRetirement, ({ amount }) => amount);
  }
}
