import type { ReactNode } from "react";
import styles from "./facts_line.module.css";

const dot = " · ";

/** A text of several facts, "2 Aug 2019 · Truist", which breaks between them, and then leaves the dot out. */
export function factsLine(text: string): ReactNode {
  const facts = text.split(dot);
  if (facts.length === 1) return text;
  return (
    <span className={styles.facts}>
      {facts.map((fact, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are nothing but their place
        <span key={i}>
          {i > 0 && <i>{dot}</i>}
          {fact}
        </span>
      ))}
    </span>
  );
}
