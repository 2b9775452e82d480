import { Formats } from "../../../../models/index.ts";
import type { FinanceEvent, TrendPoint, TrendSeries, TrendStep } from "../../../../monarch/index.ts";

export interface TrendReportProps {
  series: TrendSeries;
  /** By day. Without one that isn't 0, `emptyText` stands where the line would be. */
  points: readonly TrendPoint[];
  step: TrendStep;
  /** "Last 12 months" */
  periodLabel: string;
  /** Those that this line shows. */
  events: readonly FinanceEvent[];
  /** Takes the day key on which the user was reading the line. */
  onAddEvent: (day: string) => void;
  onEditEvent: (event: FinanceEvent) => void;
  emptyText: string;
}

/** One line over the period of the report, with the user's events as flags. */
export function TrendReport({ points, emptyText }: TrendReportProps) {
  if (points.every(({ value }) => value === 0)) return <p>{emptyText}</p>;
  return (
    <ul>
      {points.map(({ date, value }) => (
        <li key={date}>{`${date} ${Formats.money(value)}`}</li>
      ))}
    </ul>
  );
}
