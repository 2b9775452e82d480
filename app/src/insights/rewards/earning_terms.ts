import { type CreditCard, type RewardCap, value } from "../../models/index.ts";

/** A rate above the card's base rate. */
export interface EarnOption {
  /** Percent, or points for each dollar. */
  readonly rate: number;
  readonly cap: RewardCap | undefined;
  /** The key under which a day's spending counts against the cap; options that share a cap share the keys. */
  readonly bucketOn: (day: string) => string;
}

/** The dollars that have earned a capped rate, by the key of their bucket. */
export type CapUse = Map<string, number>;

export interface Earned {
  /** Dollars, with each point at its value. */
  readonly value: number;
  /** Dollars, with each point at a cent. */
  readonly atPar: number;
  /** The bucket that it counts in, and what is then in it. */
  readonly cap?: { readonly key: string; readonly used: number };
}

/** What a card earns on one kind of spending while its rates stay as they are. */
export class EarningTerms extends value<{
  card: CreditCard;
  /** What it earns on everything. */
  base: number;
  options: readonly EarnOption[];
}>() {
  /** Cents for a point; a dollar back counts as 100 points of a cent. */
  readonly pointValue = this.card.rewardKind === "cash" ? 1 : (this.card.pointValue ?? 1);

  /** The highest rate; of equal ones the first. */
  readonly best = this.options.reduce<EarnOption | undefined>(
    (best, option) => (option.rate > (best?.rate ?? 0) ? option : best),
    undefined,
  );

  readonly rate = this.best?.rate ?? this.base;

  /** What 100 dollars earn at best, and what they earn when every cap is used up. */
  readonly highest = this.rate * this.pointValue;
  readonly lowest =
    this.pointValue * Math.max(this.base, ...this.options.map(({ cap, rate }) => (cap ? this.base : rate)));

  /** What a spend earns by the option that is best for it; a refund, below 0, takes back what it had earned. */
  earn(dollars: number, day: string, used: CapUse): Earned {
    let best: Earned | undefined;
    for (const option of this.options) {
      const earned = this.#earnBy(option, dollars, day, used);
      if (!best || earned.atPar > best.atPar) best = earned;
    }
    return best ?? this.#earned(dollars * this.base);
  }

  #earnBy({ rate, cap, bucketOn }: EarnOption, dollars: number, day: string, used: CapUse): Earned {
    if (!cap) return this.#earned(dollars * rate);
    const key = bucketOn(day);
    const before = used.get(key) ?? 0;
    const atRate = dollars > 0 ? Math.min(dollars, Math.max(0, cap.amount - before)) : dollars;
    const points = atRate * rate + (dollars - atRate) * this.base;
    return this.#earned(points, { key, used: Math.max(0, before + atRate) });
  }

  #earned(points: number, cap?: Earned["cap"]): Earned {
    const atPar = points / 100;
    return { value: atPar * this.pointValue, atPar, cap };
  }
}
