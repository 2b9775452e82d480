import { compareStamps, type Op } from "./model/op.ts";

/** How many operations are kept at hand; a payload weighs about a kilobyte. */
const limit = 5000;

/** The latest operations, as far as they are at hand, and older ones that were asked for. */
export class OpHistory {
  #ops: Op[] = [];
  #isSorted = true;

  /** In the order in which they take effect. */
  get ops(): readonly Op[] {
    if (!this.#isSorted) this.#ops = this.#ops.toSorted(compareStamps);
    this.#isSorted = true;
    return this.#ops;
  }

  add(ops: readonly Op[]): void {
    this.#ops = this.#ops.concat(ops);
    this.#isSorted = false;
    if (this.#ops.length > 2 * limit) this.#ops = this.ops.slice(-limit);
  }
}
