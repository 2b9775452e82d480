import { memoReads, shortMonthNames, sumMoney } from "platform";
import {
  type DaySpan,
  type FlowRow,
  MonarchReports,
  type MonarchService,
  type MonarchTxn,
  type PieNode,
  type PieReport,
} from "../../../monarch/index.ts";
import { showMonarchTransaction } from "../../../widgets/monarch/transactions/transaction_sheet.tsx";
import type { FlowSide } from "../charts/money_flow/flow_block.ts";

/** The groups of income, on the left, and of spending, with the transactions behind them. */
export interface MoneyFlow {
  readonly left: PieReport;
  readonly right: PieReport;
  /** What more came back of than was spent lowers the spending here, but is in no group. */
  readonly totals: { readonly [side in FlowSide]: number };
  /** Whether nothing came in or went out; there may be no group also where all that was spent came back. */
  readonly isEmpty: boolean;
  rowsFor(side: FlowSide, group?: PieNode, part?: PieNode): readonly FlowRow[];
}

/** It stays the same object until the span or the bank data changes. */
export const moneyFlowOf = memoReads(
  (
    { transactions, categories, allAccounts, businesses, slots }: MonarchService,
    { start, end }: DaySpan,
  ): MoneyFlow => {
    const span = { start, end };
    const sideOf = (type: "income" | "expense") => {
      const totals = MonarchReports.categoryTotals(transactions, categories, allAccounts, type, span);
      return {
        report: MonarchReports.cashFlow(totals, categories, businesses, slots[type]),
        total: sumMoney(totals.values(), (total) => total),
        // Where more came back than was spent stands in no group: it is told as taken off.
        isShown: (partId: string) => (totals.get(partId) ?? 0) > 0,
        isEmpty: totals.size === 0,
      };
    };
    const [income, spending] = [sideOf("income"), sideOf("expense")];
    const accountNames = new Map(allAccounts.map(({ id, name }) => [id, name]));
    const rowOf = (txn: MonarchTxn, sign: 1 | -1): FlowRow => ({
      date: dateOf(txn),
      title: txn.merchant ?? "Unnamed",
      detail: [
        txn.businessName,
        categories.get(txn.categoryId ?? "")?.name,
        accountNames.get(txn.accountId ?? ""),
        txn.pending && "Pending",
      ]
        .filter(Boolean)
        .join(" · "),
      amount: sign * txn.amount,
      onTap: () => void showMonarchTransaction(txn),
    });
    return {
      left: income.report,
      right: spending.report,
      totals: { left: income.total, right: spending.total },
      isEmpty: income.isEmpty && spending.isEmpty,
      rowsFor(side, group, part) {
        if (!group) return []; // what is left is no transaction
        const [type, sign] = side === "left" ? (["income", 1] as const) : (["expense", -1] as const);
        const { isShown } = side === "left" ? income : spending;
        const isPicked = pickedBy(group, part);
        const isWanted = (groupId: string, partId: string) => isShown(partId) && isPicked(groupId, partId);
        return MonarchReports.transactionsIn(transactions, categories, allAccounts, type, span, isWanted).map(
          (txn) => rowOf(txn, sign),
        );
      },
    };
  },
);

/** Whether a transaction of some group and part belongs to what is picked; the parts of "Other" are groups. */
function pickedBy(group: PieNode, part: PieNode | undefined) {
  if (group.isOther) {
    const folded = new Set((part ? [part] : group.parts).map(({ id }) => id));
    return (groupId: string) => folded.has(groupId);
  }
  return (groupId: string, partId: string) => groupId === group.id && (!part || partId === part.id);
}

/** 5 Mar. A pick can have thousands of transactions, so the day isn't read as one. */
const dateOf = ({ date }: MonarchTxn) =>
  `${Number(date.slice(8, 10))} ${shortMonthNames[Number(date.slice(5, 7)) - 1] ?? ""}`;
