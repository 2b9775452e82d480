import { sumMoney } from "platform";
import { type Payment, type Service, value } from "../../models/index.ts";
import type { MonarchAccount, MonarchTxn } from "../../monarch/index.ts";

/** A medical charge, or one that a health savings account paid. */
export class ExpenseCharge extends value<{
  txn: MonarchTxn;
  account: MonarchAccount | undefined;
  fromHsa: boolean;
  /** The payment without a link that it most likely is. */
  payment: Payment | undefined;
  /** The unpaid bills that it seems to settle. */
  bills: readonly Service[];
}>() {
  get unpaidTotal(): number {
    return sumMoney(this.bills, (bill) => bill.amount);
  }

  get amount(): number {
    return -this.txn.amount;
  }

  get date(): Temporal.PlainDate {
    return Temporal.PlainDate.from(this.txn.date);
  }
}
