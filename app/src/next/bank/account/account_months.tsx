import { OrvLongList } from "orv_ui";
import { monthNames, sum } from "platform";
import { useMemo } from "react";
import type { BankMonth, BankTxn } from "../../../models/index.ts";
import { signedMoney } from "../feed/money_in.ts";
import styles from "./account_months.module.css";
import { TxnRow } from "./txn_row.tsx";

interface Props {
  accountId: string;
  /** The newest first. */
  months: readonly BankMonth[];
  currency: string | undefined;
}

/** An account's transactions under their months, the newest first. */
export function AccountMonths({ accountId, months, currency }: Props) {
  const lines = useMemo(
    () => months.flatMap((month): (BankMonth | BankTxn)[] => [month, ...month.txns.toReversed()]),
    [months],
  );
  return (
    <OrvLongList items={lines}>
      {(line) =>
        "txns" in line ? (
          <MonthHeading key={line.month} month={line} currency={currency} />
        ) : (
          <TxnRow key={line.id} accountId={accountId} txn={line} currency={currency} />
        )
      }
    </OrvLongList>
  );
}

function MonthHeading({ month, currency }: { month: BankMonth; currency: string | undefined }) {
  const [year, number] = month.month.split("-").map(Number);
  return (
    <h2 className={styles.month}>
      {monthNames[number! - 1]} {year}
      <span>
        {signedMoney(
          sum(month.txns, ({ amountCents }) => amountCents),
          currency,
        )}
      </span>
    </h2>
  );
}
