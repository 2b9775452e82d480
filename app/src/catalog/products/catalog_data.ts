import { asList, asObject, CatalogEntry, RotatingCalendar } from "../../models/index.ts";

/** What the catalog service has published. */
export interface CatalogData {
  /** In the service's order. */
  readonly entries: readonly CatalogEntry[];
  /** By the catalog ids of the cards whose bonus categories change with each quarter. */
  readonly calendars: ReadonlyMap<string, RotatingCalendar>;
  /** The moment of publishing as ISO-8601 text, so that the later one is the greater text. */
  readonly generatedAt: string | undefined;
}

export const noCatalog: CatalogData = { entries: [], calendars: new Map(), generatedAt: undefined };

/** A catalog with fewer products was published by mistake. */
const fewestEntries = 50;

/**
 * The catalog in an answer of the service; nothing when it is incomplete, or older than the one that is `held`.
 * A product or calendar that can't be read is left out.
 */
export function readCatalog(json: unknown, held: CatalogData = noCatalog): CatalogData | undefined {
  const { cards, generatedAt } = asObject(json);
  if (!Array.isArray(cards) || cards.length < fewestEntries) return undefined;
  if (isOlder(generatedAt, held.generatedAt)) return undefined;
  const data = catalogIn(json);
  return data.entries.length < fewestEntries ? undefined : data;
}

function isOlder(generatedAt: unknown, held: string | undefined): boolean {
  if (typeof generatedAt === "string") return held !== undefined && generatedAt < held;
  if (generatedAt !== undefined && generatedAt !== null) throw new Error("The catalog's date is no text.");
  return held !== undefined;
}

/** Everything that can be read, complete or not. */
export function catalogIn(json: unknown): CatalogData {
  const { cards, rotating, generatedAt } = asObject(json);
  const calendars = asList(rotating, RotatingCalendar.fromJson);
  return {
    entries: asList(cards, CatalogEntry.fromJson),
    calendars: new Map(calendars.flatMap((calendar) => calendar.cards.map((id) => [id, calendar]))),
    generatedAt: typeof generatedAt === "string" ? generatedAt : undefined,
  };
}
