import { roundHalfAway } from "platform";
import { FlowRate, PieNode, PieReport } from "../../../../monarch/index.ts";
import type { FlowSide } from "./flow_block.ts";

/** What both sides of money come to. */
export interface FlowMoney {
  readonly left: PieReport;
  readonly right: PieReport;
  /** What came back, or is overdrawn, makes a total less than the sum of its groups. */
  readonly totals: { readonly [side in FlowSide]: number };
}

/** The money of so many days for each day, week, month or year. To the cent, parts add up to their group, and groups to the sum. */
export function atRate({ left, right, totals }: FlowMoney, rate: FlowRate, days: number): FlowMoney {
  const { days: each } = FlowRate[rate];
  if (each === undefined) return { left, right, totals };
  const factor = each / days;
  const [lefts, rights] = [scaled(left, factor), scaled(right, factor)];
  const totalOf = (total: number, shown: PieReport, atRate: PieReport) =>
    roundHalfAway(atRate.total - roundHalfAway((shown.total - total) * factor, 2), 2);
  return {
    left: lefts,
    right: rights,
    totals: { left: totalOf(totals.left, left, lefts), right: totalOf(totals.right, right, rights) },
  };
}

/** Rounds the sum up to each part instead of the part, so that what one loses the next one gets. */
function scaled({ nodes }: PieReport, factor: number): PieReport {
  let sum = 0;
  let given = 0;
  const next = (value: number) => {
    const before = given;
    sum += value;
    given = roundHalfAway(sum * factor, 2);
    return roundHalfAway(given - before, 2);
  };
  return new PieReport({
    nodes: nodes.map((group) => {
      const before = given;
      const parts = group.parts.map((part) => new PieNode({ ...part, value: next(part.value) }));
      const value = parts.length > 0 ? roundHalfAway(given - before, 2) : next(group.value);
      return new PieNode({ ...group, parts, value });
    }),
  });
}
