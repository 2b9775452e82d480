import { asDay, asList, asNumber, asObject, asText } from "../lenient.ts";
import { value } from "../value.ts";

/** People write the calendar: a day may have a time with it, or be yet to be announced. */
const asDayKey = (json: unknown): string | undefined => asDay(json)?.toString();

/** A quarter's bonus categories. Days are keys: 2026-03-05. */
export class RotatingQuarter extends value<{
  start: string;
  /** Its last day. */
  end: string;
  categories: readonly {
    /** The canonical category it belongs to. */
    canonical: string | undefined;
    /** The issuer's wording. */
    label: string;
  }[];
  /** Percent, or points for each dollar. */
  rate: number;
  /** Dollars of spending in the quarter that earn the rate. */
  capAmount: number | undefined;
  /** The last day to activate the quarter, when there is one. */
  activateBy: string | undefined;
}>() {
  static fromJson(json: unknown): RotatingQuarter | undefined {
    const from = asObject(json);
    const [start, end, rate] = [asDayKey(from.start), asDayKey(from.end), asNumber(from.rate)];
    if (start === undefined || end === undefined || rate === undefined) return undefined;
    if (!Array.isArray(from.categories)) return undefined;
    const capAmount = asNumber(from.capAmount) ?? 0;
    return new RotatingQuarter({
      start,
      end,
      rate,
      capAmount: capAmount > 0 ? capAmount : undefined,
      activateBy: asDayKey(from.activateBy),
      categories: asList(from.categories, (entry) => {
        const { canonical, label } = asObject(entry);
        return typeof label === "string" ? { canonical: asText(canonical), label } : undefined;
      }),
    });
  }

  get labels(): string {
    return this.categories.map((category) => category.label).join(", ");
  }
}

/** The quarters of the cards whose bonus categories change with each quarter. */
export class RotatingCalendar extends value<{
  /** The catalog's ids of the cards that follow it. */
  cards: readonly string[];
  /** In the catalog's order. */
  quarters: readonly RotatingQuarter[];
}>() {
  static fromJson(json: unknown): RotatingCalendar | undefined {
    const { id, cards, quarters } = asObject(json);
    if (typeof id !== "string" || !Array.isArray(cards) || !Array.isArray(quarters)) return undefined;
    return new RotatingCalendar({
      cards: asList(cards, asText),
      quarters: asList(quarters, RotatingQuarter.fromJson),
    });
  }

  /** The quarter with that day. */
  on(day: string): RotatingQuarter | undefined {
    return this.quarters.find((quarter) => quarter.start <= day && day <= quarter.end);
  }

  /** The next quarter that begins after that day. */
  after(day: string): RotatingQuarter | undefined {
    return this.quarters.find((quarter) => quarter.start > day);
  }
}
