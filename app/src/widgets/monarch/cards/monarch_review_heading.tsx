import styles from "./monarch_review_heading.module.css";

/** A small heading within a report on the cards: "By category". */
export const MonarchReviewHeading = ({ text }: { text: string }) => (
  <h3 className={styles.heading}>{text}</h3>
);
