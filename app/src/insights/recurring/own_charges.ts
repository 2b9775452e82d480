import type { MonarchTxn } from "../../monarch/index.ts";

/** Something that a merchant charges again and again. */
interface Recurring {
  /** Dollars for each charge: the lowest and the highest that are expected. */
  readonly from: number;
  readonly to: number;
  /** From one charge to the next. */
  readonly days: number;
  /** Dollars that the merchant takes for other things that recur. */
  readonly others: readonly number[];
}

/**
 * Those of a merchant's charges that can be for one thing. Where more than that is bought, such as at an app store, they
 * are near its price: a new one is seldom half or twice the old. The charges come oldest first.
 */
export function ownCharges(charges: readonly MonarchTxn[], thing: Recurring): readonly MonarchTxn[] {
  const { from, to, others } = thing;
  if (others.length === 0 && !isOftener(charges, thing)) return charges;
  return charges.filter(({ amount }) => {
    const isExpected = -amount > from - 0.01 && -amount < to + 0.01;
    const isOther = others.some((price) => Math.abs(price + amount) < 0.01);
    return isExpected || (!isOther && -amount > from / 2 && -amount < to * 2);
  });
}

const dayInMs = 24 * 60 * 60 * 1000;

/** Whether some charges come well before the next one is due. */
const isOftener = (charges: readonly MonarchTxn[], { days }: Recurring): boolean =>
  charges.some(({ date }, i) => {
    const last = charges[i - 1];
    return last !== undefined && Date.parse(date) - Date.parse(last.date) < 0.75 * days * dayInMs;
  });
