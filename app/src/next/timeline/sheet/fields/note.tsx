import type { ReactNode } from "react";
import styles from "./note.module.css";

/** What a kind of event means for the rest of the app. */
export const Note = ({ children }: { children: ReactNode }) => <p className={styles.note}>{children}</p>;
