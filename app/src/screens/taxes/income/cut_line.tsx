import { Formats } from "../../../models/index.ts";
import { wholeDollars } from "../../../tax/index.ts";
import type { Cut } from "../../../tax/person/index.ts";

interface Props {
  /** None where only the days of the year divide the amount. */
  cut: Cut | undefined;
}

/** How an amount is divided at the year's moves, on one line: "Before 15 Jun $400 · after $250 · typed". */
export const CutLine = ({ cut }: Props) => <div>{cut ? cutText(cut) : "Split at the move by days"}</div>;

export function cutText({ before, total, source }: Cut): string {
  const cuts = [...before].sort();
  const parts = cuts.map(([day, reached], i) => {
    const part = wholeDollars(reached - (cuts[i - 1]?.[1] ?? 0));
    return `${i === 0 ? "Before" : "to"} ${Formats.dayMonth(Temporal.PlainDate.from(day))} ${part}`;
  });
  return [...parts, `after ${wholeDollars(total - cuts.at(-1)![1])}`, source].join(" · ");
}
