import type { ReactNode } from "react";
import styles from "./lock_page.module.css";

interface Props {
  icon: ReactNode;
  title: string;
  children: ReactNode;
}

/** A page on the way to the sealed data: what it is about, and what to do. */
export function LockPage({ icon, title, children }: Props) {
  return (
    <div className={styles.page}>
      <div className={styles.column}>
        <span className={styles.icon}>{icon}</span>
        <h1>{title}</h1>
        {children}
      </div>
    </div>
  );
}
