import type { DraftOp, Op } from "./model/op.ts";
import type { UndoStep } from "./undo_steps.ts";

/**
 * Something that writes records. What is written through the same writer belongs together, whatever else
 * is written meanwhile; so it is handed on to everything that takes part.
 */
export interface DbWriter {
  /**
   * Changes one record. The change shows at once and is stored when the promise is kept; if it can't be
   * stored, the promise is broken and the record is again as it was.
   */
  apply(draft: DraftOp): Promise<Op>;
  /**
   * Changes records that belong together: one write, one notice to listeners, all or nothing. Each draft is asked
   * for when those before it already show; if one can't be made or applied, everything is again as it was. Gives
   * the id of the undo step, for `DbEngine.undo`; none when nothing was changed or nothing can be undone.
   */
  applyAll(drafts: Iterable<DraftOp>): Promise<number | undefined>;
  /** Makes one undo step of everything that `action` writes through its writer, also when it fails halfway. */
  runTransaction<T>(action: (writer: DbWriter) => Promise<T>): Promise<T>;
  /** What `action` writes through its writer can't be undone: for writes that the user didn't ask for. */
  outsideUndo<T>(action: (writer: DbWriter) => Promise<T>): Promise<T>;
}

type ApplyAll = (drafts: Iterable<DraftOp>, step: UndoStep | undefined) => Promise<readonly Op[]>;

/** Writes into one undo step, or past undo when it has none. */
export class StepWriter implements DbWriter {
  readonly #applyAll: ApplyAll;
  readonly #step: UndoStep | undefined;

  constructor(applyAll: ApplyAll, step: UndoStep | undefined) {
    this.#applyAll = applyAll;
    this.#step = step;
  }

  async apply(draft: DraftOp): Promise<Op> {
    const ops = await this.#applyAll([draft], this.#step);
    return ops.at(-1)!;
  }

  async applyAll(drafts: Iterable<DraftOp>): Promise<number | undefined> {
    await this.#applyAll(drafts, this.#step);
    return this.#step?.[0]?.op.id;
  }

  async runTransaction<T>(action: (writer: DbWriter) => Promise<T>): Promise<T> {
    return action(this);
  }

  async outsideUndo<T>(action: (writer: DbWriter) => Promise<T>): Promise<T> {
    return action(new StepWriter(this.#applyAll, undefined));
  }
}
