import ChevronIcon from "@mui/icons-material/ChevronRight";
import { OrvRow } from "orv_ui";
import { plural } from "platform";
import { memo } from "react";
import { Formats } from "../../../../models/index.ts";
import type { FlowRow } from "../../../../monarch/index.ts";
import styles from "./flow_rows.module.css";

const limit = 150;

interface Props {
  title: string;
  rows: readonly FlowRow[];
  /** What a row is: "transaction". */
  noun: string;
}

/** What makes up the picked part of a chart. */
export const FlowRows = memo(function FlowRows({ title, rows, noun }: Props) {
  const more = rows.length - limit;
  return (
    <section className={styles.rows}>
      <header>
        <h3>{title}</h3>
        <span>{plural(rows.length, noun)}</span>
      </header>
      {rows.length === 0 && <p>{`No ${noun}s.`}</p>}
      {rows.slice(0, limit).map((row, i) => (
        <OrvRow
          // biome-ignore lint/suspicious/noArrayIndexKey: rows have no id, and the list is never reordered
          key={i}
          icon={row.date && <span className={styles.date}>{row.date}</span>}
          title={row.title}
          detail={row.detail}
          amount={`${row.amount < 0 ? "−" : ""}${Formats.money(Math.abs(row.amount))}`}
          onTap={row.onTap}
          end={row.onTap && <ChevronIcon />}
        />
      ))}
      {more > 0 && (
        <p>{`${plural(more, `older ${noun}`)} not shown. Pick a shorter period or a single category to see them.`}</p>
      )}
    </section>
  );
});
