import { type LeftOutSubject, leftOutOf } from "../return/left_out/left_out_of.ts";
import type { TaxPageProps } from "../tax_page_props.ts";
import styles from "./left_out_notes.module.css";
import { TextLink } from "./text_link.tsx";
import { useFirst } from "./use_first.ts";

/** Whoever reads more than that reads none of it. */
const mostLines = 6;

interface Props extends TaxPageProps {
  /** All of them, unless one is named. */
  subject?: LeftOutSubject;
}

/** What the app doesn't work out, told beside the figure that it may change to those whom it concerns. */
export function LeftOutNotes({ person, year, subject }: Props) {
  const texts = leftOutOf(person, year, subject);
  const { shown, more, showAll } = useFirst(texts, mostLines);
  if (texts.length === 0) return null;
  return (
    <section className={styles.notes}>
      <h2>Not counted here</h2>
      <ul>
        {shown.map((text) => (
          <li key={text}>{text}</li>
        ))}
        {more > 0 && (
          <li>
            <TextLink onTap={showAll}>{more} more</TextLink>
          </li>
        )}
      </ul>
    </section>
  );
}
