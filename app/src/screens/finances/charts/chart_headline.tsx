import { factsLine, OrvFitText } from "orv_ui";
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
  return (
    <header className={styles.headline}>
      {name && <h2 style={{ color }}>{name}</h2>}
      <OrvFitText text={figure} className={styles.figure} />
      <p data-mood={mood}>{factsLine(line)}</p>
    </header>
  );
}
