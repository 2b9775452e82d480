import { Formats } from "../../../../models/index.ts";
import type { PieReport } from "../../../../monarch/index.ts";

export interface SunburstReportProps {
  report: PieReport;
  /** What stands in the middle while nothing is picked: "Spending", "$4,210", "This month". */
  title: string;
  value: string;
  caption: string;
}

/** One side of a report as a pie of two rings: the groups, and around them their parts. */
export function SunburstReport({ report }: SunburstReportProps) {
  return (
    <ul>
      {report.nodes.map(({ id, label, value }) => (
        <li key={id}>{`${label} ${Formats.money(value)}`}</li>
      ))}
    </ul>
  );
}
