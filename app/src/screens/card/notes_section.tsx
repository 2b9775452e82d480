import { CardSection } from "./card_section.tsx";
import styles from "./notes_section.module.css";

/** What was written down of the card; it is only shown. */
export function NotesSection({ notes }: { notes: string }) {
  return (
    <CardSection title="Notes">
      <p className={styles.notes}>{notes}</p>
    </CardSection>
  );
}
