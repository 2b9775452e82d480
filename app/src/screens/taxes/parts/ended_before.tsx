import Button from "@mui/material/Button";
import { useAction } from "orv_ui";
import { plural } from "platform";
import styles from "./ended_before.module.css";

interface Props<T, R> {
  year: number;
  /** What one of them is called: "home". */
  what: string;
  records: readonly T[];
  lastDayOf: (record: T) => Temporal.PlainDate | undefined;
  /** Asks which one, where there are several. */
  pick: (ended: readonly T[]) => Promise<R | undefined>;
  edit: (record: R) => Promise<void>;
}

/** Leads to what a year doesn't show any more: an end that was entered wrongly is mended in its editor. */
export function EndedBefore<T, R>({ year, what, records, lastDayOf, pick, edit }: Props<T, R>) {
  const ended = records.filter((record) => (lastDayOf(record)?.year ?? year) < year);
  const [open] = useAction("Could not open", async () => {
    const record = await pick(ended);
    if (record) await edit(record);
  });
  if (ended.length === 0) return null;
  return (
    <Button className={styles.ended} size="small" onClick={open}>
      {plural(ended.length, what)} ended before {year} ›
    </Button>
  );
}
