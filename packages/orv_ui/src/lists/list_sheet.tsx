import CloseIcon from "@mui/icons-material/Close";
import IconButton from "@mui/material/IconButton";
import type { ReactNode } from "react";
import { useLayer } from "../layers/use_layer.ts";
import styles from "./list_sheet.module.css";

interface Props {
  title: string;
  icon?: ReactNode;
  /** In place of the button that closes the sheet. */
  end?: ReactNode;
  /** Stays above the list while that scrolls. */
  search?: ReactNode;
  children: ReactNode;
}

/** The content of a sheet in which the user picks from a list. */
export function ListSheet({ title, icon, end, search, children }: Props) {
  const { leave, titleId } = useLayer();
  return (
    <div className={styles.sheet}>
      <span className={styles.handle} />
      <header>
        {icon}
        <h2 id={titleId}>{title}</h2>
        {end ?? (
          <IconButton aria-label="Close" edge="end" onClick={leave}>
            <CloseIcon />
          </IconButton>
        )}
      </header>
      {search && <div className={styles.search}>{search}</div>}
      <div className={styles.list}>{children}</div>
    </div>
  );
}
