import type { ReactNode } from "react";
import styles from "./orv_chip.module.css";

interface Props {
  icon?: ReactNode;
  /** What stands out: the "3x" of "3x Dining". */
  value?: string;
  children: ReactNode;
}

/** One of several small facts about a record. Of what state it is in tells a pill. */
export function OrvChip({ icon, value, children }: Props) {
  return (
    <span className={styles.chip}>
      {icon}
      <span>
        {value && <b>{value}</b>}
        {children}
      </span>
    </span>
  );
}
