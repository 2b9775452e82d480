import { MonarchReports, ReportPeriod, type TrendSeries, trendStepFor } from "../../../../monarch/index.ts";
import { householdMonarch } from "../../../../monarch/testing/household_monarch.ts";

export const today = Temporal.PlainDate.from("2026-05-20");
export const monarch = householdMonarch(today.toString());
const { transactions, categories, accounts } = monarch;

/** One side of the household's money flow. */
export function flowOf(type: "income" | "expense", period: ReportPeriod) {
  const span = ReportPeriod[period].range(today);
  const totals = MonarchReports.categoryTotals(transactions, categories, accounts, type, span);
  return MonarchReports.cashFlow(totals, categories, monarch.businesses, monarch.slots[type]);
}

export const daysOf = (period: ReportPeriod) =>
  MonarchReports.daysCovered(ReportPeriod[period].range(today), today);

export function trendOf(series: TrendSeries, period: ReportPeriod) {
  const span = ReportPeriod[period].range(today);
  const step = trendStepFor(span);
  const lines = {
    ...MonarchReports.flowTrend(transactions, categories, accounts, span, step, today),
    ...MonarchReports.netWorthTrend(accounts, monarch.history, span, step, today, new Map()),
  };
  return { series, step, points: lines[series], periodLabel: ReportPeriod[period].label };
}
