import type { ReactNode } from "react";
import styles from "./text_link.module.css";

/** A button within a text, where it looks like a link. */
export const TextLink = ({ onTap, children }: { onTap: () => void; children: ReactNode }) => (
  <button type="button" className={styles.link} onClick={onTap}>
    {children}
  </button>
);
