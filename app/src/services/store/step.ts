import type { DbEngine, DbWriter, DraftOp } from "orv_db";

/** A write that is done. */
export interface Step {
  /** Takes back exactly this. Undefined when nothing was changed, or the user didn't ask for it. */
  readonly undo: (() => Promise<void>) | undefined;
  /** Calls back once nothing of it can be taken back any more. Gives how to stop. */
  readonly whenLapsed: (then: () => void) => () => void;
}

/** Stores changes that belong together: all of them or none. */
export type Write = (drafts: Iterable<DraftOp>) => Promise<Step>;

export const writeThrough =
  (engine: DbEngine, writer: DbWriter): Write =>
  async (drafts) => {
    const id = await writer.applyAll(drafts);
    const undo = async () => {
      if (id === undefined || (await engine.undo(id))) return;
      throw new Error("This can't be undone any more: it has been changed since.");
    };
    const whenLapsed = (then: () => void) =>
      engine.listen(() => id === undefined || engine.canUndoStep(id) || then());
    return { undo: id === undefined ? undefined : undo, whenLapsed };
  };
