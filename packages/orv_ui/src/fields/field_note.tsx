import FormHelperText from "@mui/material/FormHelperText";
import type { ReactNode } from "react";
import styles from "./field_note.module.css";

interface Props {
  id?: string;
  note?: ReactNode;
  error?: string | undefined;
}

/** The line under a field that explains it or says what is wrong with it. */
export function FieldNote({ id, note, error }: Props) {
  if (!note && !error) return null;
  return (
    <FormHelperText id={id} error={error !== undefined} className={styles.note}>
      {error ?? note}
    </FormHelperText>
  );
}
