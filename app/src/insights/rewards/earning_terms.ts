import { type CreditCard, type RewardCap, value } from "../../models/index.ts";

/** A rate above the card's base rate. */
export interface EarnOption {
  /** Options with the same bucket share a cap. */
  readonly bucket: string;
  readonly cap: RewardCap | undefined;
  /** Percent, or points for each dollar. */
  readonly rate: number;
}

/** The dollars that have earned a capped rate, by card, bucket and period. */
export type CapUse = Map<string, number>;

export interface Earned {
  /** Dollars, with each point at its value. */
  readonly value: number;
  /** Dollars, with each point at a cent. */
  readonly atPar: number;
  /** The cap that it counts against, and what has then been spent of it. */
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
    if (this.options.length === 0) return this.#earned(dollars * this.base);
    return this.options
      .map((option) => this.#earnBy(option, dollars, day, used))
      .reduce((best, earned) => (earned.atPar > best.atPar ? earned : best));
  }

  #earnBy({ bucket, cap, rate }: EarnOption, dollars: number, day: string, used: CapUse): Earned {
    if (!cap) return this.#earned(dollars * rate);
    const key = `${this.card.id}|${bucket}|${cap.periodOf(day, this.card.openedAt)}`;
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
