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
  /** Makes one undo step of everything that `action` writes through its writer, also when it fails halfway. */
  runTransaction<T>(action: (writer: DbWriter) => Promise<T>): Promise<T>;
  /** What `action` writes through its writer can't be undone: for writes that the user didn't ask for. */
  outsideUndo<T>(action: (writer: DbWriter) => Promise<T>): Promise<T>;
  /** The id of the undo step that is being made, for `DbEngine.undo`; undefined while there is none. */
  readonly stepId: number | undefined;
}

type Apply = (draft: DraftOp, step: UndoStep | undefined) => Promise<Op>;

/** Writes into one undo step, or past undo when it has none. */
export class StepWriter implements DbWriter {
  readonly #apply: Apply;
  readonly #step: UndoStep | undefined;

  constructor(apply: Apply, step: UndoStep | undefined) {
    this.#apply = apply;
    this.#step = step;
  }

  get stepId(): number | undefined {
    return this.#step?.[0]?.op.id;
  }

  apply(draft: DraftOp): Promise<Op> {
    return this.#apply(draft, this.#step);
  }

  async runTransaction<T>(action: (writer: DbWriter) => Promise<T>): Promise<T> {
    return action(this);
  }

  async outsideUndo<T>(action: (writer: DbWriter) => Promise<T>): Promise<T> {
    return action(new StepWriter(this.#apply, undefined));
  }
}
