import { createContext, useContext, useRef, useState } from "react";
import { ConfirmDialog } from "../dialogs/confirm.tsx";
import { type OrvFormState, useOrvForm } from "../fields/orv_form.tsx";
import { useLayer, useLeaveGuard } from "../layers/use_layer.ts";
import { failureText } from "./use_action.ts";

/** What the page, sheet or dialog in which a record is edited knows of itself. */
export interface OrvEditor {
  /** Whether what is edited doesn't exist yet. */
  readonly isNew: boolean;
  readonly form: OrvFormState;
  readonly isWriting: boolean;
  /** Why the last write failed. */
  readonly problem: string | undefined;
  /** Writes and closes the editor with what `write` gives, unless a field can't be saved as it stands. */
  save(write: () => unknown): Promise<void>;
  /** Writes and closes without a look at the fields: for a deletion, unless the words for its failure say otherwise. */
  finish(write: () => unknown, failed?: string): Promise<void>;
}

export const EditorContext = createContext<OrvEditor | undefined>(undefined);

/** The editor around the component: for a button among its fields that writes and closes, too. */
export function useEditorAround(): OrvEditor {
  const editor = useContext(EditorContext);
  if (!editor) throw new Error("There is no editor around");
  return editor;
}

/**
 * One write at a time; while it lasts, the editor can't be left. When it fails, the editor stays open with everything
 * that was typed and says why. Given `what` is being edited, it asks before changes are left behind.
 */
export function useOrvEditor(what?: string, { isNew = false } = {}): OrvEditor {
  const form = useOrvForm();
  const { close, standStill } = useLayer<unknown>();
  const [state, setState] = useState<{ isWriting: boolean; problem?: string }>({ isWriting: false });
  const lock = useRef(false);

  useLeaveGuard(() => {
    if (lock.current) return false;
    return !what || !form.changed || <DiscardChanges what={what} isNew={isNew} />;
  });

  const finish = async (write: () => unknown, failed = "Could not delete") => {
    if (lock.current) return;
    lock.current = true;
    setState({ isWriting: true });
    standStill(true);
    try {
      const answer = await write();
      form.clearChanges();
      close(answer);
      setState({ isWriting: false });
    } catch (error) {
      console.error("An editor could not write: ", error);
      standStill(false);
      setState({ isWriting: false, problem: failureText(failed, error) });
    } finally {
      lock.current = false;
    }
  };
  const save = async (write: () => unknown) => {
    if (form.check()) await finish(write, "Could not save");
  };
  return { isNew, form, isWriting: state.isWriting, problem: state.problem, save, finish };
}

function DiscardChanges({ what, isNew }: { what: string; isNew: boolean }) {
  return (
    <ConfirmDialog
      title="Discard changes?"
      text={
        isNew
          ? `This ${what} has not been saved. Leaving now loses everything you have entered.`
          : `Your changes to this ${what} have not been saved. Leaving now loses them.`
      }
      cancel="Keep editing"
      action="Discard"
    />
  );
}
