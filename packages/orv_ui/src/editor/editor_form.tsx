import type { FormEvent, ReactNode } from "react";
import { OrvForm } from "../fields/orv_form.tsx";
import styles from "./editor_form.module.css";
import type { OrvEditor } from "./use_orv_editor.tsx";

interface Props {
  editor: OrvEditor;
  onSave: () => unknown;
  /** Fields, and a button of the type "submit". */
  children: ReactNode;
}

/** Saves with its button, and with Enter in any field of one line. */
export function EditorForm({ editor, onSave, children }: Props) {
  const save = (event: FormEvent) => {
    event.preventDefault();
    void editor.save(onSave);
  };
  return (
    <form className={styles.form} noValidate onSubmit={save}>
      <OrvForm form={editor.form}>{children}</OrvForm>
    </form>
  );
}
