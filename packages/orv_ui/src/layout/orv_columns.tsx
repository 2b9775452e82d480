import type { ReactNode } from "react";
import styles from "./orv_columns.module.css";

interface ColumnsProps {
  left: ReactNode;
  right?: ReactNode;
  /** Between the columns. */
  gap?: number;
}

/**
 * What a page tells, no wider than is comfortable to read, with room between its parts: one column, or two equal ones
 * that stand one below the other where the window is narrow.
 */
export function OrvTwoColumns({ left, right, gap = 20 }: ColumnsProps) {
  return (
    <div className={styles.columns} style={{ gap }}>
      <div className={styles.column}>{left}</div>
      {right && <div className={styles.column}>{right}</div>}
    </div>
  );
}

interface PanelsProps {
  left: ReactNode;
  right: ReactNode;
  /** How the two share the width. */
  leftFlex: number;
  rightFlex: number;
}

/** Two panels that fill the height, each scrolling by itself, with a line between them. */
export function OrvTwoPanels({ left, right, leftFlex, rightFlex }: PanelsProps) {
  return (
    <div className={styles.panels}>
      <div className={styles.panel} style={{ flexGrow: leftFlex }}>
        {left}
      </div>
      <div className={styles.panel} style={{ flexGrow: rightFlex }}>
        {right}
      </div>
    </div>
  );
}
