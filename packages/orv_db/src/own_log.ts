import type { DeviceStore } from "./device_store.ts";
import { type Op, writeOp } from "./model/op.ts";
import { opsNameFor, opsPathFor, type Segment } from "./segment.ts";

/** The log of this tab: it alone writes it, one segment after the other. */
export class OwnLog {
  readonly #store: DeviceStore;
  #segStart = 0;
  #lastId: number | undefined;
  #waiting: Op[] = [];
  #storing: Promise<void> | undefined;
  /** Only the disk can tell how the log ends: a write has failed, or another run of the app has begun it. */
  #isInDoubt = false;

  constructor(store: DeviceStore) {
    this.#store = store;
  }

  /** Goes on where this writer stopped. Only in turn, after all files have been read. */
  begin(): void {
    const { writer, logs, marks, segmentLength } = this.#store;
    const newest = logs.findLast((log) => log.writer === writer);
    this.#lastId = this.#lastStored;
    // A tab that was ended while it sent the log may never hear of the answer.
    const isUnderway = newest && marks.underway?.[0] === opsNameFor(writer, newest.segStart);
    const goesOn = newest && !isUnderway && this.#lastId - newest.segStart < segmentLength;
    this.#openSegment(goesOn ? newest.segStart : this.#lastId);
    this.#isInDoubt = true;
  }

  get #lastStored(): number {
    const { writer, marks, replica } = this.#store;
    return Math.max(replica.lastId(writer), marks.uploaded[writer] ?? 0);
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
    try {
      if (this.#isInDoubt) await this.#store.readNews();
      // Nothing more goes into a log of which Drive may keep the beginning only.
      if (this.#store.mayFallBack(this.#segment)) this.#openSegment(this.#lastStored);
      const isCutOff = this.#isInDoubt && (await this.#isCutOff());
      this.#isInDoubt = true;
      const lines = ops.map(writeOp);
      await this.#store.append({ ...this.#segment, ops }, isCutOff ? ["", ...lines] : lines);
      this.#isInDoubt = false;
    } finally {
      this.#store.replica.records.settle(ops);
    }
    const last = ops.at(-1)!.id;
    if (last - this.#segStart < this.#store.segmentLength) return;
    this.#openSegment(last);
    this.#store.compactSoon();
  }

  async #isCutOff(): Promise<boolean> {
    const { writer, segStart } = this.#segment;
    const text = await this.#store.textOf(opsPathFor(writer, segStart));
    return text !== undefined && text !== "" && !text.endsWith("\n");
  }

  get #segment(): Segment {
    return { writer: this.#store.writer, segStart: this.#segStart };
  }

  #openSegment(segStart: number): void {
    this.#segStart = segStart;
    this.#store.open = this.#segment;
  }
}
