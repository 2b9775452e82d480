export { slotsFor } from "./color_slots.ts";
export { categoryTotals, groupWeights } from "./counted.ts";
export { cashFlow, transactionsIn } from "./money_flow.ts";
export {
  applyShares,
  netWorth,
  netWorthAccounts,
  netWorthPlace,
  netWorthTotals,
  owed,
  shareOf,
} from "./net_worth.ts";
export { businessNames, ownerOfTxn } from "./owners.ts";
export { businessIdOf, businessPart } from "./report_keys.ts";
export { daysCovered } from "./report_period.ts";
export { flowTrend, netWorthTrend } from "./trends.ts";
