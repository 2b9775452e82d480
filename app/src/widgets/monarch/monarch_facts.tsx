import type { ReactNode } from "react";
import styles from "./monarch_facts.module.css";

/** What is known of something, a line each; what isn't known is left out. */
export function MonarchFacts({ facts }: { facts: Readonly<Record<string, ReactNode>> }) {
  const known = Object.entries(facts).filter(([, fact]) => fact);
  return (
    <dl className={styles.facts}>
      {known.map(([name, fact]) => (
        <div key={name}>
          <dt>{name}</dt>
          <dd>{fact}</dd>
        </div>
      ))}
    </dl>
  );
}
