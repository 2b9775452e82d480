import { compareStamps, type Op } from "./model/op.ts";
import type { Replica } from "./replica.ts";

/** How many operations are kept at hand by themselves; a payload weighs up to a few kilobytes. */
const limit = 5000;

/** The latest operations, and older ones as far as they were asked for. */
export class OpHistory {
  readonly #replica: Replica;
  #ops: Op[] = [];
  #isSorted = true;
  #isExhausted = false;
  #hasOlder = false;

  constructor(replica: Replica) {
    this.#replica = replica;
  }

  /** In the order in which they take effect. */
  get ops(): readonly Op[] {
    if (!this.#isSorted) this.#ops = this.#ops.toSorted(compareStamps);
    this.#isSorted = true;
    return this.#ops;
  }

  /** The Lamport number with which the history begins; the next one to come while it is empty. */
  get oldestSeq(): number {
    const { lamport } = this.#replica;
    return this.ops[0]?.lamport ?? (lamport === 0 ? 0 : lamport + 1);
  }

  get canBeLonger(): boolean {
    return this.oldestSeq > 1 && !this.#isExhausted;
  }

  add(ops: readonly Op[]): void {
    if (ops.length === 0) return;
    this.#ops = this.#ops.concat(ops);
    this.#isSorted = false;
    if (this.#hasOlder || this.#ops.length <= 2 * limit) return;
    this.#ops = this.ops.slice(-limit);
    this.#isExhausted = false;
  }

  /** Takes what is older than the history from all these, and answers with how much that was. */
  addOlder(all: readonly Op[]): number {
    const { oldestSeq } = this;
    const older = all.filter((op) => op.lamport < oldestSeq);
    this.#ops = older.concat(this.#ops);
    this.#isSorted = false;
    this.#hasOlder = true;
    this.#isExhausted = older.length === 0;
    return older.length;
  }
}
