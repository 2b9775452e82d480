import { OrvFitText } from "orv_ui";
import { Fragment } from "react";
import styles from "./chart_headline.module.css";

interface Props {
  /** What the figure is, in the colour of what shows it below. */
  name?: string;
  color?: string;
  figure: string;
  /** What else there is to say, parted by " · ", where it wraps first. */
  line: string;
  /** Whether that is something to be glad about. */
  mood?: "good" | "bad" | "even";
}

/** The one number of a chart, and what it says. */
export function ChartHeadline({ name, color, figure, line, mood }: Props) {
  const parts = line.split(" · ");
  return (
    <header className={styles.headline}>
      {name && <h2 style={{ color }}>{name}</h2>}
      <OrvFitText text={figure} className={styles.figure} />
      <p data-mood={mood}>
        {parts.map((part, i) => (
          <Fragment key={part}>
            <span>{i < parts.length - 1 ? `${part} ·` : part}</span>{" "}
          </Fragment>
        ))}
      </p>
    </header>
  );
}
