import Button from "@mui/material/Button";
import type { ReactNode } from "react";
import styles from "./row_note.module.css";

interface Props {
  /** It wants to be looked at. */
  isWarning?: boolean;
  children?: ReactNode;
  /** What can be done about it. */
  action?: { readonly label: string; readonly onTap: () => unknown } | undefined;
}

/** Something to be said of the row above it. */
export const RowNote = ({ isWarning = false, children, action }: Props) => (
  <div className={styles.note} data-warning={isWarning || undefined}>
    {children && <p>{children}</p>}
    {action && (
      <Button size="small" onClick={action.onTap}>
        {action.label}
      </Button>
    )}
  </div>
);
