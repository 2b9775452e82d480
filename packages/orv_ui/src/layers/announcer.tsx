import { ValueNotifier } from "platform";
import { useListened } from "platform/react";
import styles from "./announcer.module.css";

const said = new ValueNotifier({ text: "" });

/** Tells a screen reader what others see by themselves. */
export function announce(text: string): void {
  said.value = { text };
}

/** The place that screen readers listen to. */
export function Announcer() {
  const { text } = useListened(said, ({ value }) => value);
  return (
    <div role="status" className={styles.hidden}>
      {/* A new element each time, or the same words would be said only once. */}
      <span key={said.version}>{text}</span>
    </div>
  );
}
