import { BankReading } from "../../../models/index.ts";
import type { FeedBox } from "./merge/feed_box.ts";
import { latestOf } from "./merge/feed_values.ts";

type Time = Temporal.PlainDateTime;

/**
 * Who has read the bank feed how far. Devices that have read it before they met don't get the same records as one after
 * the other: each record is decided for itself, so a month may survive without what the other device has put into it.
 * What somebody has read may also come late, or be lost with the only device that had it. In each case the feed is read
 * again from where all agree. To merge a box once more does no harm.
 */
export class Readings {
  readonly #all: readonly BankReading[];

  constructor(all: readonly BankReading[]) {
    this.#all = all;
  }

  /** Those that no other one was built on. */
  get #latest(): readonly BankReading[] {
    return this.#all.filter(
      ({ reader, turn }) => !this.#all.some(({ known }) => (known[reader] ?? 0) >= turn),
    );
  }

  /** Whether devices have read the feed without each other, or something is missing here that the latest knew. */
  get haveParted(): boolean {
    const latest = this.#latest;
    const here = this.#known;
    const isWhole = ({ known }: BankReading) =>
      Object.entries(known).every(([reader, turn]) => (here[reader] ?? 0) >= turn);
    return latest.length > 1 || !latest.every(isWhole);
  }

  /**
   * The boxes after which the next reading may have to begin: it is the oldest of them. An empty text is the beginning.
   */
  get starts(): readonly string[] {
    return this.haveParted ? this.agreed : [this.#latest[0]?.lastBox ?? ""];
  }

  /** The boxes after which all devices read again, where something that was read is missing here. */
  get agreed(): readonly string[] {
    return this.#latest.length > 0 ? this.#latest.map(({ sharedBox }) => sharedBox) : [""];
  }

  /** The box up to which all devices could have what was merged. */
  get sharedBox(): string {
    return this.#latest[0]?.sharedBox ?? "";
  }

  /** The end of the newest fetch that has found an account. */
  get fetchedUntil(): Time | undefined {
    return latestOf(this.#all.map(({ fetchedUntil }) => fetchedUntil));
  }

  next(reader: string, boxes: readonly FeedBox[], sharedBox: string): BankReading {
    const known = this.#known;
    const ends = boxes.flatMap(({ accounts, until }) => (accounts.length > 0 ? until : []));
    return new BankReading({
      reader,
      turn: (known[reader] ?? 0) + 1,
      known,
      lastBox: boxes.at(-1)!.id,
      sharedBox,
      fetchedUntil: latestOf([this.fetchedUntil, ...ends]),
    });
  }

  get #known(): { readonly [reader: string]: number } {
    return Object.fromEntries(this.#all.map(({ reader, turn }) => [reader, turn]));
  }
}
