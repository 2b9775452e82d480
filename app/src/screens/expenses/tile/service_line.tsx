import AttachedIcon from "@mui/icons-material/AttachFile";
import { Formats, type Service } from "../../../models/index.ts";
import styles from "./service_line.module.css";

/** One service of a group. */
export function ServiceLine({ service, onTap }: { service: Service; onTap: () => void }) {
  const { date, notes, amount, receiptList } = service;
  return (
    <li>
      <button type="button" className={styles.line} onClick={onTap}>
        <span className={styles.date}>{date ? Formats.dayMonth(date) : "No date"}</span>
        <span className={styles.notes} data-none={!notes || undefined}>
          {notes || "—"}
        </span>
        {service.hasReceipts && (
          <span className={styles.receipts} role="img" aria-label={`${receiptList.length} receipts attached`}>
            <AttachedIcon />
            {receiptList.length > 1 && receiptList.length}
          </span>
        )}
        <span>{Formats.money(amount)}</span>
      </button>
    </li>
  );
}
