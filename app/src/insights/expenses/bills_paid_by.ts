import { sumMoney } from "platform";
import type { Service } from "../../models/index.ts";
import type { MonarchTxn } from "../../monarch/index.ts";
import { isAtLeast } from "../money.ts";
import { namesMatch } from "../recurring/names_match.ts";

/**
 * The unpaid bills that a charge seems to settle: all of its provider's when their sum is close to it, else the first
 * that is close by itself. A discount or a fee may make a difference of a tenth, or of $5.
 */
export function billsPaidBy(txn: MonarchTxn, services: readonly Service[]): readonly Service[] {
  const provider = txn.merchant ?? txn.plaidName ?? "";
  const charge = -txn.amount;
  const tolerance = Math.max(5, charge / 10);
  const isClose = (amount: number) => isAtLeast(tolerance, Math.abs(amount - charge));
  const bills = services.filter(
    ({ paymentId, date, provider: biller }) =>
      paymentId === undefined && !(date && date.toString() > txn.date) && namesMatch(biller, provider),
  );
  if (bills.length > 0 && isClose(sumMoney(bills, (bill) => bill.amount))) return bills;
  const single = bills.find((bill) => isClose(bill.amount));
  return single ? [single] : [];
}
