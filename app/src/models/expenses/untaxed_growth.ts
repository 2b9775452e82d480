import { rising, sorted } from "platform";

/** Money paid out or paid back on a day. */
export interface DatedAmount {
  readonly date: Temporal.PlainDate;
  readonly amount: number;
}

const capitalGainsTax = 0.15;
const leastAmount = 0.005;

/**
 * The tax saved on what money earns while it stays in a health savings account: from each outlay until
 * it is paid back, the oldest outlay by the oldest refund, or until today.
 */
export function untaxedGrowth(
  outlays: readonly DatedAmount[],
  refunds: readonly DatedAmount[],
  apy: number,
  today: Temporal.PlainDate,
): number {
  const saved = (amount: number, from: Temporal.PlainDate, to: Temporal.PlainDate) => {
    const days = Math.max(0, from.until(to).days);
    return amount * ((1 + apy) ** (days / 365) - 1) * capitalGainsTax;
  };

  const waiting = byDay(refunds).map(({ date, amount }) => ({ date, left: amount }));
  let next = 0;
  let growth = 0;
  for (const outlay of byDay(outlays)) {
    let left = outlay.amount;
    while (left > leastAmount && next < waiting.length) {
      const refund = waiting[next]!;
      const part = Math.min(left, refund.left);
      growth += saved(part, outlay.date, refund.date);
      left -= part;
      refund.left -= part;
      if (refund.left <= leastAmount) next++;
    }
    if (left > leastAmount) growth += saved(left, outlay.date, today);
  }
  return growth;
}

const byDay = (amounts: readonly DatedAmount[]) =>
  sorted(
    amounts,
    rising(({ date }) => date.toString()),
  );
