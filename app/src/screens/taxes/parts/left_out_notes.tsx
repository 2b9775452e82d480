import { type LeftOutSubject, leftOutOf } from "../return/left_out.ts";
import type { TaxPageProps } from "../tax_page_props.ts";
import styles from "./left_out_notes.module.css";

interface Props extends TaxPageProps {
  /** All of them, unless some are named. */
  subjects?: readonly LeftOutSubject[];
}

/** What the app doesn't work out, told beside the figure that it may change to those whom it concerns. */
export function LeftOutNotes({ person, year, subjects }: Props) {
  const texts = leftOutOf(person, year, subjects);
  if (texts.length === 0) return null;
  return (
    <div className={styles.notes}>
      <h3>Not counted here</h3>
      <ul>
        {texts.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
    </div>
  );
}
