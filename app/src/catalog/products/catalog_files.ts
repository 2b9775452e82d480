import { readJsonObject, writeMoment } from "platform";
import { asMoment, asText } from "../../models/index.ts";
import type { MonarchCache } from "../../monarch/cache/monarch_cache.ts";

const cardsFile = "cards.json";
const notesFile = "meta.json";

/** What is remembered of the last answer. */
export interface CatalogNotes {
  readonly checkedAt?: Temporal.PlainDateTime | undefined;
  /** With which the service tells whether it has anything new. */
  readonly etag?: string | undefined;
}

/** The catalog on this device, as the service sent it. All open tabs share it. */
export class CatalogFiles {
  readonly #cache: MonarchCache;

  constructor(cache: MonarchCache) {
    this.#cache = cache;
  }

  readCards(): Promise<string | undefined> {
    return this.#cache.readFile(cardsFile);
  }

  async readNotes(): Promise<CatalogNotes> {
    return notesIn(await this.#cache.readFile(notesFile));
  }

  /** Keeps the catalog that is there when `cards` is undefined. */
  async write(cards: string | undefined, { checkedAt, etag }: CatalogNotes): Promise<void> {
    const notes = JSON.stringify({ checkedAt: checkedAt && writeMoment(checkedAt), etag: etag ?? null });
    await this.#cache.change([
      ...(cards === undefined ? [] : [{ path: cardsFile, write: cards }]),
      { path: notesFile, write: notes },
    ]);
  }

  /** Tells when another tab has stored something. */
  listen(listener: () => void): void {
    this.#cache.listen(listener);
  }
}

function notesIn(text: string | undefined): CatalogNotes {
  const { checkedAt, etag } = readJsonObject(text) ?? {};
  return { checkedAt: asMoment(checkedAt), etag: asText(etag) };
}
