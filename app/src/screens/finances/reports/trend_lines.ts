import { memoLast } from "platform";
import {
  type DaySpan,
  MonarchReports,
  type MonarchService,
  type Trend,
  type TrendStep,
} from "../../../monarch/index.ts";

type Day = Temporal.PlainDate;

/** The lines of income, spending and what is between; the same object until something changes. */
export const flowLinesOf = (
  monarch: MonarchService,
  { start, end }: DaySpan,
  step: TrendStep,
  today: Day,
): Trend<"income" | "netFlow" | "spending"> =>
  flowLines(monarch.transactions, monarch.categories, monarch.allAccounts, start, end, step, today);

const flowLines = memoLast(
  (
    transactions: MonarchService["transactions"],
    categories: MonarchService["categories"],
    allAccounts: MonarchService["allAccounts"],
    start: string,
    end: string,
    step: TrendStep,
    today: Day,
  ) => MonarchReports.flowTrend(transactions, categories, allAccounts, { start, end }, step, today),
);

/** The lines of what is owned, owed, and the difference. */
export const worthLinesOf = (
  monarch: MonarchService,
  { start, end }: DaySpan,
  step: TrendStep,
  today: Day,
): Trend<"assets" | "liabilities" | "netWorth"> =>
  worthLines(monarch.accounts, monarch.history, monarch.businessShareFractions, start, end, step, today);

const worthLines = memoLast(
  (
    accounts: MonarchService["accounts"],
    history: MonarchService["history"],
    shares: ReadonlyMap<string, number>,
    start: string,
    end: string,
    step: TrendStep,
    today: Day,
  ) => MonarchReports.netWorthTrend(accounts, history, { start, end }, step, today, shares),
);
