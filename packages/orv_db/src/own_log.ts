import type { DeviceStore } from "./device_store.ts";
import { type Op, writeOp } from "./model/op.ts";

/** The log of this tab: it alone writes it, one segment after the other. */
export class OwnLog {
  readonly #store: DeviceStore;
  #segStart = 0;
  #lastId: number | undefined;
  #waiting: Op[] = [];
  #storing: Promise<void> | undefined;
  /** A write has failed; only the disk can tell what has become of it. */
  #isInDoubt = false;

  constructor(store: DeviceStore) {
    this.#store = store;
  }

  /** Goes on where this writer stopped. Only in turn, after all files have been read. */
  begin(): void {
    const { writer, logs, marks, replica } = this.#store;
    const newest = logs.findLast((log) => log.writer === writer);
    this.#lastId = Math.max(replica.lastId(writer), marks.uploaded[writer] ?? 0);
    const goesOn = newest && this.#lastId - newest.segStart < this.#store.segmentLength;
    this.#openSegment(goesOn ? newest.segStart : this.#lastId);
  }

  /** The id for the next operation. None is given out twice, whatever becomes of the operation. */
  nextId(): number {
    if (this.#lastId === undefined) throw new Error("The store has not been loaded yet.");
    this.#lastId++;
    return this.#lastId;
  }

  /** Stores the operation. Those that queue up meanwhile are stored together, or fail together. */
  append(op: Op): Promise<void> {
    this.#waiting.push(op);
    this.#storing ??= this.#store.inTurn(() => this.#storeWaiting());
    return this.#storing;
  }

  async #storeWaiting(): Promise<void> {
    this.#storing = undefined;
    const ops = this.#waiting.splice(0);
    const segment = { writer: this.#store.writer, segStart: this.#segStart, ops };
    try {
      if (this.#isInDoubt) await this.#store.readNews();
      this.#isInDoubt = true;
      await this.#store.append(segment, ops.map(writeOp));
      this.#isInDoubt = false;
    } finally {
      this.#store.replica.records.settle(ops);
    }
    const last = ops.at(-1)!.id;
    if (last - this.#segStart < this.#store.segmentLength) return;
    this.#openSegment(last);
    this.#store.compactSoon();
  }

  #openSegment(segStart: number): void {
    this.#segStart = segStart;
    this.#store.open = { writer: this.#store.writer, segStart };
  }
}
