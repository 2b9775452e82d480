import type { ReactNode } from "react";
import { Formats } from "../../../../models/index.ts";
import type { FlowRate, FlowRow, FlowStyle, PieNode, PieReport } from "../../../../monarch/index.ts";

/** Income and assets are on the left, spending and liabilities on the right. */
export type FlowSide = "left" | "right";

export interface MoneyFlowReportProps {
  left: PieReport;
  right: PieReport;
  /**
   * What each side comes to, where that isn't the sum of its groups: an overdrawn account counts, but is in no group.
   */
  totals?: { readonly [side in FlowSide]: number };
  style: FlowStyle;
  /** "This month"; unset for what is owned and owed today. */
  periodLabel?: string;
  rate?: FlowRate;
  /** Whole days of the period so far; what `rate` divides by. */
  days?: number;
  /** Stacks each side without gaps; otherwise the groups that are on both sides stand beside each other. */
  compact: boolean;
  /**
   * The rows behind what is picked: a group, one of its parts, or without a group the difference of both sides. Give
   * the same function until the data changes: they are asked for anew with each other one.
   */
  rowsFor: (side: FlowSide, group?: PieNode, part?: PieNode) => readonly FlowRow[];
  /** What else there is to a picked group, above its rows. */
  extraFor?: (side: FlowSide, group: PieNode) => ReactNode;
}

/** Two sides of money against each other, and what is left between them. */
export function MoneyFlowReport({ left, right }: MoneyFlowReportProps) {
  return (
    <ul>
      {[...left.nodes, ...right.nodes].map(({ id, label, value }) => (
        <li key={id}>{`${label} ${Formats.money(value)}`}</li>
      ))}
    </ul>
  );
}
