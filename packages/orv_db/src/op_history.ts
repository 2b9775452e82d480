import { compareStamps, type Op } from "./model/op.ts";
import type { Replica } from "./replica.ts";

/** How many operations are kept at hand by themselves; a payload weighs up to a few kilobytes. */
const limit = 5000;

/** The latest operations, and older ones as far as they were asked for. */
export class OpHistory {
  readonly #replica: Replica;
  #ops: Op[] = [];
  #isSorted = true;
  /** Up to this Lamport number it has all that the remote folder has. */
  #filledTo = 0;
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

  /** The Lamport number from which on none is missing; the next one to come while there is none. */
  get oldestSeq(): number {
    const { lamport, untold } = this.#replica;
    const first = untold > this.#filledTo ? this.ops.find((op) => op.lamport > untold) : this.ops[0];
    return first?.lamport ?? (lamport === 0 ? 0 : lamport + 1);
  }

  get canBeLonger(): boolean {
    return this.#filledTo === 0 ? this.oldestSeq > 1 : this.#replica.untold > this.#filledTo;
  }

  add(ops: readonly Op[]): void {
    if (ops.length === 0) return;
    this.#ops = this.#ops.concat(ops);
    this.#isSorted = false;
    if (this.#hasOlder || this.#ops.length <= 2 * limit) return;
    this.#ops = this.ops.slice(-limit);
  }

  /** Takes what is missing from all that the remote folder has, and answers with how much that was. */
  fill(all: readonly Op[]): number {
    const { oldestSeq } = this;
    const nameOf = ({ device, id }: Op) => `${device} ${id}`;
    const known = new Set(this.#ops.map(nameOf));
    const isMissing = (op: Op) => op.lamport < oldestSeq && !known.has(nameOf(op)) && known.add(nameOf(op));
    const missing = all.filter(isMissing);
    this.#ops = missing.concat(this.#ops);
    this.#isSorted = false;
    this.#hasOlder = true;
    this.#filledTo = this.#replica.lamport;
    return missing.length;
  }
}
