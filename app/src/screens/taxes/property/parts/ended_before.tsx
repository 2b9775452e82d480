import Button from "@mui/material/Button";
import { useAction } from "orv_ui";
import styles from "./ended_before.module.css";

interface Props<P> {
  year: number;
  properties: readonly P[];
  lastDayOf: (property: P) => Temporal.PlainDate | undefined;
  /** Asks which one, where there are several. */
  pick: (ended: readonly P[]) => Promise<P | undefined>;
  edit: (property: P) => Promise<void>;
}

/** Leads to what a year has no card for any more: an end that was entered wrongly is mended in its editor. */
export function EndedBefore<P>({ year, properties, lastDayOf, pick, edit }: Props<P>) {
  const ended = properties.filter((property) => (lastDayOf(property)?.year ?? year) < year);
  const [open] = useAction("Could not open", async () => {
    const property = await pick(ended);
    if (property) await edit(property);
  });
  if (ended.length === 0) return null;
  return (
    <Button className={styles.ended} onClick={open}>
      {ended.length} ended before {year} ›
    </Button>
  );
}
