import { oncePerKey, oncePerRecord } from "platform";
import type { CanonicalCategory, CreditCard } from "../../models/index.ts";
import type { CardProduct } from "./card_product.ts";
import { CardRates } from "./card_rates.ts";
import type { EarningTerms } from "./earning_terms.ts";
import { isOpenOn } from "./spends.ts";

type Category = CanonicalCategory | undefined;
type ProductOf = (card: CreditCard) => CardProduct;

/** Some days on which no card comes, goes or changes its rates, so that all of them are read only once. */
export class RateStretch {
  readonly #ratesOf: (card: CreditCard) => CardRates;
  /** What can be the best for a category: among the cards held then, and among those held at the end. */
  readonly held: (category: Category) => readonly EarningTerms[];
  readonly heldAtEnd: (category: Category) => readonly EarningTerms[];

  private constructor(day: string, end: string, cards: readonly CreditCard[], productOf: ProductOf) {
    this.#ratesOf = oncePerRecord((card) => new CardRates(card, day, productOf(card)));
    const heldOn = (date: string) => {
      const held = cards.filter((card) => isInRunning(card, date));
      return oncePerKey((category: Category) =>
        held.map((card) => this.termsOf(card, category)).filter(canBeBest),
      );
    };
    this.held = heldOn(day);
    this.heldAtEnd = heldOn(end);
  }

  /** Finds the stretch of any day until the end. */
  static until(
    end: string,
    cards: readonly CreditCard[],
    productOf: ProductOf,
  ): (day: string) => RateStretch {
    const turns = turnsOf(cards, productOf).filter((turn) => turn <= end);
    const from = oncePerKey((turn: string) => new RateStretch(turn, end, cards, productOf));
    return (day) => from(turns.findLast((turn) => turn <= day) ?? "");
  }

  termsOf(card: CreditCard, category: Category): EarningTerms {
    return this.#ratesOf(card).termsFor(category);
  }
}

/** Whether a card is there to be used for anything on a day. */
const isInRunning = (card: CreditCard, day: string): boolean =>
  card.network !== "store" && !card.corporate && isOpenOn(card, day);

/** Leaves out a card when another earns at least as much whatever is left of the caps; of equals the first stays. */
const canBeBest = (terms: EarningTerms, place: number, all: readonly EarningTerms[]): boolean =>
  !all.some((other, i) => (i < place ? other.lowest >= terms.highest : other.lowest > terms.highest));

/**
 * Where stretches begin, in order. They are compared with days and stand for them; one that begins after a day
 * has "~" behind it, which sorts before the next day.
 */
function turnsOf(cards: readonly CreditCard[], productOf: ProductOf): readonly string[] {
  const days = cards.flatMap((card) => [
    card.openedAt,
    card.closedAt,
    ...[...card.rewards, ...card.pastRateList].flatMap((rate) => [rate.since, rate.until]),
  ]);
  const calendars = new Set(cards.map((card) => productOf(card).calendar));
  const quarters = [...calendars].flatMap((calendar) => calendar?.quarters ?? []);
  const turns = [
    ...days.filter((day) => day !== undefined).map(String),
    ...quarters.flatMap(({ start, end }) => [start, `${end}~`]),
  ];
  return [...new Set(turns)].sort();
}
