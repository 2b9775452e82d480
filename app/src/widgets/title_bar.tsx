import type { ReactNode } from "react";
import styles from "./title_bar.module.css";

/** Stays above what scrolls: a title, then buttons. */
export const TitleBar = ({ title, children }: { title: string; children: ReactNode }) => (
  <header className={styles.bar}>
    <h1>{title}</h1>
    {children}
  </header>
);
