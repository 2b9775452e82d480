import CloseIcon from "@mui/icons-material/Close";
import IconButton from "@mui/material/IconButton";
import type { ReactNode } from "react";
import { useLayer } from "../layers/use_layer.ts";
import styles from "./orv_sheet_frame.module.css";

interface Props {
  title: string;
  icon?: ReactNode;
  /** At the end of the title's line, in place of the button that closes the sheet. */
  end?: ReactNode;
  /** Stays in view below the content. */
  footer?: ReactNode;
  children: ReactNode;
}

/** The content of a sheet: a handle to drag it down by, the title, what scrolls, and what stays below. */
export function OrvSheetFrame({ title, icon, end, footer, children }: Props) {
  const { leave, titleId } = useLayer();
  return (
    <div className={styles.sheet}>
      <span className={styles.handle} />
      <header>
        {icon}
        <h2 id={titleId}>{title}</h2>
        {end ?? (
          <IconButton edge="end" aria-label="Close" onClick={leave}>
            <CloseIcon />
          </IconButton>
        )}
      </header>
      <div className={styles.body}>{children}</div>
      {footer && <footer>{footer}</footer>}
    </div>
  );
}
