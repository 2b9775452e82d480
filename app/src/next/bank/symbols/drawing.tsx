import styles from "./drawing.module.css";

interface Props {
  /** Lines on a square of 24, as the `d` of a path. */
  lines: string;
  size: number;
}

/** A small image of one colour, that of the text around it. What it says stands beside it. */
export const Drawing = ({ lines, size }: Props) => (
  <svg className={styles.drawing} viewBox="0 0 24 24" width={size} height={size} aria-hidden="true">
    <path d={lines} />
  </svg>
);
