import { today } from "platform";
import { useListened } from "platform/react";
import { useMemo } from "react";
import { type FinancePrefs, ReportPeriod } from "../../monarch/index.ts";
import { MoneyFlowOfPeriod } from "./reports/money_flow_of_period.tsx";
import { NetWorthToday } from "./reports/net_worth_today.tsx";
import { OneSide } from "./reports/one_side.tsx";
import { TrendOfPeriod } from "./reports/trend_of_period.tsx";
import { CardRewardsReport } from "./rewards/card_rewards_report.tsx";
import { sideOf } from "./side_of.ts";

/** The report that the user has chosen. */
export function ReportChosen({ prefs }: { prefs: FinancePrefs }) {
  const { kind, view, period, rate, compact, rewardsView } = prefs;
  const day = useListened(today, ({ value }) => value);
  const span = useMemo(() => ReportPeriod[period].range(day), [period, day]);
  const side = sideOf(prefs);
  const { label } = ReportPeriod[period];

  if (kind === "rewards") {
    return <CardRewardsReport span={span} today={day} view={rewardsView} periodLabel={label} />;
  }
  if (view === "trend") {
    return <TrendOfPeriod kind={kind} side={side} span={span} today={day} periodLabel={label} />;
  }
  if (side !== "both") return <OneSide kind={kind} side={side} span={span} periodLabel={label} />;
  if (kind === "netWorth") return <NetWorthToday compact={compact} />;
  return <MoneyFlowOfPeriod span={span} today={day} periodLabel={label} rate={rate} compact={compact} />;
}
