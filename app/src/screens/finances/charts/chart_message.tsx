import styles from "./chart_message.module.css";

/** Stands where a chart has nothing to show. */
export const ChartMessage = ({ text }: { text: string }) => <p className={styles.message}>{text}</p>;
