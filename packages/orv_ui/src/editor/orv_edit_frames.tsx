import DeleteIcon from "@mui/icons-material/DeleteOutlined";
import Button from "@mui/material/Button";
import { type ReactNode, useId } from "react";
import { type Confirmation, confirmLoss } from "../dialogs/confirm.tsx";
import { OrvAlert } from "../dialogs/orv_alert.tsx";
import { OrvSheetFrame } from "../dialogs/orv_sheet_frame.tsx";
import { useLayer } from "../layers/use_layer.ts";
import { EditorForm } from "./editor_form.tsx";
import styles from "./orv_edit_frames.module.css";
import { ProblemNote } from "./problem_note.tsx";
import { type OrvEditor, useOrvEditor } from "./use_orv_editor.tsx";

interface Props {
  title: string;
  /** What is edited, where it takes long to enter: then a tap beside the editor asks before it is lost. */
  what?: string;
  /** Of a sheet. */
  icon?: ReactNode;
  /** Runs once every field can be saved. The editor closes with what it gives, and stays open when it fails. */
  onSave: () => unknown;
  canSave?: boolean;
  /** What the record still lacks as a whole. The button waits for it, and this stands beside it. */
  missing?: string | undefined;
  saveLabel?: string;
  /** Given only for something that exists already. The editor closes with what it gives. */
  onRemove?: (() => unknown) | undefined;
  /** A sheet removes and a dialog deletes, unless this says otherwise: "Clear". */
  removeLabel?: string;
  /** Asked first where more is lost than can be seen. */
  removal?: Confirmation | undefined;
  children: ReactNode;
}

/** The content of a sheet in which something is added or edited. */
export function OrvEditSheet({ what, ...props }: Props) {
  const editor = useOrvEditor(what, { isNew: !props.onRemove });
  return (
    <EditorForm editor={editor} onSave={props.onSave}>
      <OrvSheetFrame
        title={props.title}
        icon={props.icon}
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
export function OrvEditDialog({ what, ...props }: Props) {
  const editor = useOrvEditor(what, { isNew: !props.onRemove });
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

type ButtonProps = Omit<Props, "title" | "icon" | "children"> & { editor: OrvEditor };

function SaveButton({ editor, canSave = true, missing, saveLabel = "Save" }: ButtonProps) {
  const id = useId();
  return (
    <>
      {missing && (
        <p id={id} className={styles.missing}>
          {missing}
        </p>
      )}
      <Button
        type="submit"
        variant="contained"
        loading={editor.isWriting}
        disabled={!canSave || missing !== undefined}
        aria-describedby={missing && id}
      >
        {saveLabel}
      </Button>
    </>
  );
}

function RemoveButton({ editor, onRemove, removal, removeLabel = "" }: ButtonProps) {
  if (!onRemove) return null;
  const remove = async () => {
    if (removal && !(await confirmLoss(removal))) return;
    await editor.finish(onRemove, `Could not ${removeLabel.toLowerCase()}`);
  };
  return (
    <Button className={styles.remove} startIcon={<DeleteIcon />} disabled={editor.isWriting} onClick={remove}>
      {removeLabel}
    </Button>
  );
}
