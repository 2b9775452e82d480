import type { ReactNode } from "react";
import styles from "./orv_section.module.css";

/** A small heading over what belongs to it. */
export function OrvSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className={styles.section}>
      <h3 className={styles.title}>{title}</h3>
      {children}
    </section>
  );
}
