import AddIcon from "@mui/icons-material/Add";
import CheckIcon from "@mui/icons-material/Check";
import Button from "@mui/material/Button";
import type { ReactNode } from "react";
import { OrvTwoColumns } from "../layout/orv_columns.tsx";
import { OrvPage } from "../layout/orv_page.tsx";
import { EditorForm } from "./editor_form.tsx";
import styles from "./orv_edit_page.module.css";
import { ProblemNote } from "./problem_note.tsx";
import type { OrvEditor } from "./use_orv_editor.tsx";

interface Props {
  editor: OrvEditor;
  title: string;
  /** At the end of the bar: the edit history, the deletion, the account menu. */
  actions?: ReactNode;
  /** Says what the button does: "Add subscription", "Save changes". */
  saveLabel: string;
  /** A plus for something new, a check mark for changes, unless given. */
  saveIcon?: ReactNode;
  /** Runs once every field can be saved. The page closes with what it gives; it stays open, and says why, when it fails. */
  onSave: () => unknown;
  /** The first group of fields, and the one beside it on a wide window, below it on a narrow one. */
  children: ReactNode;
  more?: ReactNode;
}

/** A full page on which one record is added or edited. */
export function OrvEditPage(props: Props) {
  const { editor, title, actions, saveLabel, onSave, children, more } = props;
  const { saveIcon = editor.isNew ? <AddIcon /> : <CheckIcon /> } = props;
  return (
    <EditorForm editor={editor} onSave={onSave}>
      <OrvPage
        title={title}
        actions={actions}
        floating={
          <>
            <ProblemNote problem={editor.problem} />
            <Button
              type="submit"
              className={styles.save}
              variant="contained"
              startIcon={saveIcon}
              loading={editor.isWriting}
              loadingPosition="start"
            >
              {saveLabel}
            </Button>
          </>
        }
      >
        <OrvTwoColumns left={children} right={more} />
      </OrvPage>
    </EditorForm>
  );
}
