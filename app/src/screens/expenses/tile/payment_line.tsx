import { useListened } from "platform/react";
import { PaymentMonarchCheck } from "../../../insights/index.ts";
import { Formats, type Payment } from "../../../models/index.ts";
import { MonarchService } from "../../../monarch/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { PaymentMonarchMark } from "../../../widgets/monarch/payments/payment_monarch_mark.tsx";
import { showPaymentMonarchSheet } from "../../../widgets/monarch/payments/payment_monarch_sheet.tsx";
import styles from "./payment_line.module.css";

/** When and how a payment was made, and whether the bank data agrees. */
export function PaymentLine({ payment, onTap }: { payment: Payment; onTap: () => void }) {
  const { date, cardId, paidFromHsa } = payment;
  const card = useListened(CorvaneStore.instance, (store) => (cardId ? store.card(cardId) : undefined));
  const check = useListened(MonarchService.instance, (monarch) => PaymentMonarchCheck.of(payment, monarch));
  const payer = paidFromHsa ? "HSA" : card?.displayTitle;
  return (
    <div className={styles.line}>
      <button type="button" onClick={onTap}>
        Paid {Formats.day(date)}
        {payer && ` · ${payer}`}
      </button>
      {check && <PaymentMonarchMark check={check} onTap={() => showPaymentMonarchSheet(check, onTap)} />}
    </div>
  );
}
