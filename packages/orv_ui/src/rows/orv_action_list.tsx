import { Children, type ReactNode } from "react";
import styles from "./orv_action_list.module.css";

/** A panel of rows, as a rule of `OrvActionRow`s, with a line between each two. */
export function OrvActionList({ children }: { children: ReactNode }) {
  return <ul className={styles.list}>{Children.map(children, (row) => row && <li>{row}</li>)}</ul>;
}
