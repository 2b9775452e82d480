import type { ReactNode } from "react";
import styles from "./orv_empty.module.css";

interface Props {
  icon: ReactNode;
  title: string;
  /** What will be here, and how it gets here. */
  text?: ReactNode;
  action?: ReactNode;
}

/** Stands where a list has nothing to show. */
export function OrvEmpty({ icon, title, text, action }: Props) {
  return (
    <div className={styles.empty}>
      <span className={styles.icon}>{icon}</span>
      <h2>{title}</h2>
      {text && <p>{text}</p>}
      {action}
    </div>
  );
}
