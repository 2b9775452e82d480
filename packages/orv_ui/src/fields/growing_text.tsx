import type { ComponentProps } from "react";
import styles from "./growing_text.module.css";

/** A field of many lines that is as high as its text: a copy of that, which nobody sees, makes the room. */
export function GrowingText(props: ComponentProps<"textarea">) {
  return (
    <span className={styles.room}>
      <textarea {...props} />
      <span aria-hidden="true">{`${props.value}\n`}</span>
    </span>
  );
}
