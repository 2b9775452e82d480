import ExpandIcon from "@mui/icons-material/ExpandMore";
import Collapse from "@mui/material/Collapse";
import { type MouseEvent, type ReactNode, useState } from "react";
import styles from "./orv_summary.module.css";

interface Props {
  /** What is always shown, on one line. It may say less while the summary is open. */
  line: ReactNode | ((isOpen: boolean) => ReactNode);
  /** What the summary tells, for the button that unfolds it. */
  label?: string;
  /** Beside the line, such as a button of its own. */
  end?: ReactNode;
  /** Without it the summary stays open, as it does beside a list on a wide window. */
  folds?: boolean;
  children: ReactNode;
}

/** The totals above a list: one line, which a tap unfolds. */
export function OrvSummary({ line, label = "Totals", end, folds = true, children }: Props) {
  const [isOpened, setOpened] = useState(false);
  const isOpen = isOpened || !folds;
  const toggle = () => setOpened(!isOpened);
  const toggleBeside = (event: MouseEvent<HTMLElement>) => {
    if (folds && !(event.target as Element).closest("button, a, input, [role=button]")) toggle();
  };
  return (
    // biome-ignore lint/a11y: the whole header is only a larger target for the button in it
    <section className={styles.summary} data-folds={folds || undefined} onClick={toggleBeside}>
      <div className={styles.head}>
        <div className={styles.line}>{typeof line === "function" ? line(isOpen) : line}</div>
        {end}
        {folds && (
          <button type="button" aria-label={label} aria-expanded={isOpen} onClick={toggle}>
            <ExpandIcon />
          </button>
        )}
      </div>
      <Collapse in={isOpen} timeout={160} easing="ease-out" unmountOnExit>
        <div className={styles.more}>{children}</div>
      </Collapse>
    </section>
  );
}
