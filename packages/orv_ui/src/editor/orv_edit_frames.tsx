import DeleteIcon from "@mui/icons-material/DeleteOutlined";
import Button from "@mui/material/Button";
import type { ReactNode } from "react";
import { OrvAlert } from "../dialogs/orv_alert.tsx";
import { OrvSheetFrame } from "../dialogs/orv_sheet_frame.tsx";
import { useLayer } from "../layers/use_layer.ts";
import { EditorForm } from "./editor_form.tsx";
import styles from "./orv_edit_frames.module.css";
import { ProblemNote } from "./problem_note.tsx";
import { type OrvEditor, useOrvEditor } from "./use_orv_editor.tsx";

interface Props {
  title: string;
  /** Runs once every field can be saved. The editor closes with what it gives, and stays open when it fails. */
  onSave: () => unknown;
  canSave?: boolean;
  saveLabel?: string;
  /** Given only for something that exists already. The editor closes with what it gives. */
  onRemove?: (() => unknown) | undefined;
  /** A sheet removes and a dialog deletes, unless this says otherwise: "Clear". */
  removeLabel?: string;
  children: ReactNode;
}

/** The content of a sheet in which something is added or edited. */
export function OrvEditSheet(props: Props) {
  const editor = useOrvEditor();
  return (
    <EditorForm editor={editor} onSave={props.onSave}>
      <OrvSheetFrame
        title={props.title}
        footer={
          <>
            <ProblemNote problem={editor.problem} />
            <RemoveButton removeLabel="Remove" {...props} editor={editor} />
            <SaveButton {...props} editor={editor} />
          </>
        }
      >
        <div className={styles.fields}>{props.children}</div>
      </OrvSheetFrame>
    </EditorForm>
  );
}

/** A dialog in which something is added or edited. */
export function OrvEditDialog(props: Props) {
  const editor = useOrvEditor();
  const { close } = useLayer();
  return (
    <EditorForm editor={editor} onSave={props.onSave}>
      <OrvAlert
        title={props.title}
        actions={
          <>
            <ProblemNote problem={editor.problem} />
            <RemoveButton removeLabel="Delete" {...props} editor={editor} />
            <Button disabled={editor.isWriting} onClick={() => close()}>
              Cancel
            </Button>
            <SaveButton {...props} editor={editor} />
          </>
        }
      >
        <div className={styles.fields}>{props.children}</div>
      </OrvAlert>
    </EditorForm>
  );
}

type ButtonProps = Omit<Props, "title" | "children"> & { editor: OrvEditor };

function SaveButton({ editor, canSave = true, saveLabel = "Save" }: ButtonProps) {
  return (
    <Button type="submit" variant="contained" loading={editor.isWriting} disabled={!canSave}>
      {saveLabel}
    </Button>
  );
}

function RemoveButton({ editor, onRemove, removeLabel = "" }: ButtonProps) {
  if (!onRemove) return null;
  return (
    <Button
      className={styles.remove}
      startIcon={<DeleteIcon />}
      disabled={editor.isWriting}
      onClick={() => editor.finish(onRemove, `Could not ${removeLabel.toLowerCase()}`)}
    >
      {removeLabel}
    </Button>
  );
}
