import type { TrendSeries } from "../../../../monarch/index.ts";

const gain = "#22C55E";
const loss = "#EF4444";
const difference = "#3B82F6";

export const trendColors = {
  assets: gain,
  liabilities: loss,
  netWorth: difference,
  income: gain,
  spending: loss,
  netFlow: difference,
} satisfies { [series in TrendSeries]: string };
