import { memo, type ReactNode } from "react";
import styles from "./facts_line.module.css";

const dot = " · ";

/** A text of several facts, "2 Aug 2019 · Truist", which breaks between them, and then leaves the dot out. */
export const factsLine = (text: string): ReactNode => (text.includes(dot) ? <Facts text={text} /> : text);

/** There is one in each row of a long list, and few of them change. */
const Facts = memo(function Facts({ text }: { text: string }) {
  return (
    <span className={styles.facts}>
      {text.split(dot).map((fact, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are nothing but their place
        <span key={i}>
          {i > 0 && <i>{dot}</i>}
          {fact}
        </span>
      ))}
    </span>
  );
});
