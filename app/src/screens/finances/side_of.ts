import type { FinancePrefs, ReportSide } from "../../monarch/index.ts";

/** Net worth and money flow each keep a side of their own. */
export const sideOf = ({ kind, netWorthSide, flowSide }: FinancePrefs): ReportSide =>
  kind === "netWorth" ? netWorthSide : flowSide;
