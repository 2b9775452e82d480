import type { ReactNode } from "react";
import styles from "./profile_answer.module.css";

/** What was answered; an open question stands out. */
export const ProfileAnswer = ({ isOpen, children }: { isOpen: boolean; children: ReactNode }) => (
  <span className={styles.answer} data-open={isOpen || undefined}>
    {children}
  </span>
);
