import { Specimen } from "orv_ui/gallery";
import type { ComponentProps } from "react";
import { type FlowRow, MonarchReports, PieReport } from "../../../../monarch/index.ts";
import { exampleReport } from "../testing/example_report.ts";
import { daysOf, flowOf, monarch } from "../testing/household_reports.ts";
import { MoneyFlowReport } from "./money_flow_report.tsx";

const rows: FlowRow[] = Array.from({ length: 152 }, (_, i) => ({
  date: `${28 - (i % 28)} Mar`,
  title: i === 1 ? "A merchant whose name takes more room than any phone has on one line" : "Corner Market",
  detail: "Groceries · Joint Checking",
  amount: i === 2 ? -12.5 : 84.2 + i,
  onTap: () => {},
}));
const rowsFor: ComponentProps<typeof MoneyFlowReport>["rowsFor"] = (_, group) => (group ? rows : []);

const year = { left: flowOf("income", "thisYear"), right: flowOf("expense", "thisYear") };
const month = { left: flowOf("income", "thisMonth"), right: flowOf("expense", "thisMonth") };
const { assets, liabilities } = MonarchReports.netWorthTotals(monarch.accounts);
const netWorth = {
  left: MonarchReports.netWorth(monarch.accounts, false),
  right: MonarchReports.netWorth(monarch.accounts, true),
  totals: { left: assets - 12_000, right: liabilities },
};
const tiny = Object.fromEntries(Array.from({ length: 40 }, (_, i) => [`Little thing ${i}`, 3 + i]));
const uneven = {
  left: exampleReport({ "Sale of the house": { "12 Oak St": 640_000 }, Paychecks: { Ana: 6000, Ben: 5200 } }),
  right: exampleReport({
    Housing: { "Mortgage, paid off after twenty-two years": 590_000 },
    Shopping: tiny,
    "Everything that the children need for school and afterwards": { Books: 3000, Shoes: 2400 },
    Gifts: 120,
  }),
};

export default function MoneyFlows() {
  const cash = { style: "cash", rowsFor } as const;
  return (
    <>
      <Specimen name="A year, by month" wide>
        <div style={{ containerType: "inline-size" }}>
          <MoneyFlowReport
            {...cash}
            {...year}
            compact
            rate="month"
            days={daysOf("thisYear")}
            periodLabel="This year"
          />
        </div>
      </Specimen>
      <Specimen name="A month, aligned">
        <MoneyFlowReport {...cash} {...month} compact={false} periodLabel="This month" />
      </Specimen>
      <Specimen name="A month in which more was spent">
        <MoneyFlowReport {...cash} left={month.right} right={month.left} compact periodLabel="Last month" />
      </Specimen>
      <Specimen name="Net worth, with an overdrawn account">
        <MoneyFlowReport {...netWorth} style="balance" rowsFor={rowsFor} compact />
      </Specimen>
      <Specimen name="Net worth, aligned">
        <MoneyFlowReport {...netWorth} style="balance" rowsFor={rowsFor} compact={false} />
      </Specimen>
      <Specimen name="One huge amount beside many tiny ones">
        <MoneyFlowReport {...cash} {...uneven} compact periodLabel="This month" />
      </Specimen>
      <Specimen name="Only income">
        <MoneyFlowReport {...cash} left={month.left} right={new PieReport({ nodes: [] })} compact />
      </Specimen>
      <Specimen name="Nothing">
        <MoneyFlowReport
          {...cash}
          left={new PieReport({ nodes: [] })}
          right={new PieReport({ nodes: [] })}
          compact
          periodLabel="This month"
        />
      </Specimen>
    </>
  );
}
