import { Specimen } from "orv_ui/gallery";
import { FinanceEvent } from "../../../../monarch/index.ts";
import { trendOf } from "../testing/household_reports.ts";
import { TrendReport } from "./trend_report.tsx";

const events = [
  FinanceEvent.create("2026-01-14", "New job"),
  FinanceEvent.create("2025-11-02", "Bought the house on the other side of the lake, at last"),
  FinanceEvent.create("2026-01-30", "Twins"),
  FinanceEvent.create("2026-05-12", "Roof repaired"),
  FinanceEvent.create("2020-02-02", "Before all of this"),
];
const others = {
  events,
  onAddEvent: (day: string) => console.info(day),
  onEditEvent: (event: FinanceEvent) => console.info(event.label),
  emptyText: "No spending in this month.",
};
const slump = [5200, 4100, -900, -3000, 250, 1800].map((value, i) => ({ date: `2026-0${i + 1}-01`, value }));

export default function Trends() {
  return (
    <>
      <Specimen name="Net worth" wide>
        <TrendReport {...others} {...trendOf("netWorth", "last12Months")} />
      </Specimen>
      <Specimen name="Liabilities, two years">
        <TrendReport {...others} {...trendOf("liabilities", "last24Months")} />
      </Specimen>
      <Specimen name="Spending, by day">
        <TrendReport {...others} {...trendOf("spending", "thisMonth")} />
      </Specimen>
      <Specimen name="Income, by week">
        <TrendReport {...others} {...trendOf("income", "last3Months")} events={[]} />
      </Specimen>
      <Specimen name="Months in which more was spent">
        <TrendReport {...others} {...trendOf("netFlow", "thisYear")} points={slump} />
      </Specimen>
      <Specimen name="One day, and millions">
        <TrendReport
          {...others}
          {...trendOf("assets", "thisMonth")}
          points={[{ date: "2026-05-01", value: 2_512_345.67 }]}
        />
      </Specimen>
      <Specimen name="Nothing">
        <TrendReport {...others} {...trendOf("spending", "thisMonth")} points={[]} />
      </Specimen>
    </>
  );
}
