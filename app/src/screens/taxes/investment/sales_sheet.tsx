import { OrvIconButton, OrvRow, OrvSheetFrame, showOrvSheet } from "orv_ui";
import { useListened } from "platform/react";
import { Formats, type SaleLot } from "../../../models/index.ts";
import type { MonarchTxn } from "../../../monarch/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { gainTotals, isLongTerm, wholeDollars } from "../../../tax/index.ts";
import { MonarchBadge } from "../../../widgets/monarch/monarch_badge.tsx";
import { showMonarchTransaction } from "../../../widgets/monarch/transactions/transaction_sheet.tsx";
import { editSaleLot } from "./edit_sale_lot.tsx";
import styles from "./sales_sheet.module.css";

/** Shows what was sold from an account, each to be given its cost. */
export const showSales = (name: string, sales: readonly MonarchTxn[]) =>
  showOrvSheet(<SalesSheet name={name} sales={sales} />);

function SalesSheet({ name, sales }: { name: string; sales: readonly MonarchTxn[] }) {
  const lots = useListened(CorvaneStore.instance, ({ saleLots }) => saleLots);
  const { count, shortTerm, longTerm } = gainTotals(
    sales.map((txn) => {
      const { acquired, basis } = lots.get(txn.id) ?? {};
      return { acquired, basis, proceeds: Math.abs(txn.amount), sold: Temporal.PlainDate.from(txn.date) };
    }),
  );
  return (
    <OrvSheetFrame title={`${name} · sales`}>
      <div className={styles.content}>
        <p>
          {count === sales.length
            ? `Short-term ${wholeDollars(shortTerm)} · long-term ${wholeDollars(longTerm)}`
            : "Add what you paid for each, and when: the gain and whether it is long term follow."}
        </p>
        <div className={styles.rows}>
          {sales.map((txn) => (
            <SaleRow key={txn.id} txn={txn} lot={lots.get(txn.id)} />
          ))}
        </div>
        <small>A sale of shares bought at different times needs the 1099-B's totals instead.</small>
      </div>
    </OrvSheetFrame>
  );
}

function SaleRow({ txn, lot }: { txn: MonarchTxn; lot: SaleLot | undefined }) {
  const sold = Temporal.PlainDate.from(txn.date);
  const proceeds = Math.abs(txn.amount);
  return (
    <OrvRow
      title={`${Formats.day(sold)} · sold for ${wholeDollars(proceeds)}`}
      saysAll
      detail={
        lot ? lotText(lot, sold, proceeds) : <span className={styles.missing}>Tap to add the cost basis</span>
      }
      onTap={() => editSaleLot({ txnId: txn.id, sold, proceeds, lot })}
      end={
        <OrvIconButton
          icon={<MonarchBadge size={18} />}
          label="The transaction"
          onTap={() => showMonarchTransaction(txn)}
        />
      }
    />
  );
}

function lotText({ acquired, basis }: SaleLot, sold: Temporal.PlainDate, proceeds: number): string {
  const term = isLongTerm(acquired, sold) ? "long" : "short";
  return `Bought ${Formats.day(acquired)} · basis ${wholeDollars(basis)} → ${term}-term ${wholeDollars(proceeds - basis)}`;
}
