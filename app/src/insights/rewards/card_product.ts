import type { CatalogEntry, CreditCard, RotatingCalendar } from "../../models/index.ts";

/** What rewards need to know of the card catalog. */
export interface RewardCatalog {
  /** Another one after each change. */
  readonly version: number;
  forCard(bank: string, catalogId: string | undefined, name: string): CatalogEntry | undefined;
  calendarFor(catalogId: string): RotatingCalendar | undefined;
}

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
