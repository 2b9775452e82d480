import type { CardCatalog } from "../../catalog/index.ts";
import type { CatalogEntry, CreditCard, RotatingCalendar } from "../../models/index.ts";

export type RewardCatalog = Pick<CardCatalog, "version" | "forCard" | "calendarFor">;

/** The product that a card is, as far as the catalog has it. */
export interface CardProduct {
  readonly entry: CatalogEntry | undefined;
  /** For a card whose bonus categories change with each quarter. */
  readonly calendar: RotatingCalendar | undefined;
}

export function productOf(card: CreditCard, catalog: RewardCatalog): CardProduct {
  const entry = catalog.forCard(card.bank, card.catalogId, card.name);
  return { entry, calendar: entry && catalog.calendarFor(entry.id) };
}
