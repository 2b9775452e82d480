import { daysAfter, daysBetween } from "../days.ts";
import { oldestFirst } from "../in_order.ts";
import type { LoanBalance } from "./balance_on.ts";
import { monthlyInterest } from "./monthly_interest.ts";

/** A payment that the lender has booked, as the fall of the balance shows it. */
export interface BookedPayment {
  readonly day: string;
  readonly before: number;
  readonly after: number;
  /** Whether it is one of the schedule, and not an extra one on the principal. */
  readonly regular: boolean;
}

/** The payments that a daily history of the balance shows; undefined when the history isn't daily. */
export function loanPayments(
  history: readonly LoanBalance[],
  rate: number,
): readonly BookedPayment[] | undefined {
  const falls = fallsIn(history);
  if (!falls || falls.length === 0 || falls.some((fall, i) => i > 0 && gap(falls[i - 1]!, fall) > 45)) {
    return undefined;
  }
  const usual = medianPayment(falls, rate)!;
  let lastRegular: Fall | undefined;
  return falls.map((fall) => {
    const isDue = !lastRegular || gap(lastRegular, fall) >= 20;
    const regular = isDue && paymentOf(fall, rate) >= 0.9 * usual;
    if (regular) lastRegular = fall;
    return { ...fall, regular };
  });
}

type Fall = Omit<BookedPayment, "regular">;

/** The middle one of what was paid each time, interest included. */
export function medianPayment(falls: readonly Fall[], rate: number): number | undefined {
  const payments = falls.map((fall) => paymentOf(fall, rate)).sort((one, other) => one - other);
  return payments[payments.length >> 1];
}

const paymentOf = ({ before, after }: Fall, rate: number) => before - after + monthlyInterest(before, rate);
const gap = (one: Fall, next: Fall) => daysBetween(one.day, next.day);

function fallsIn(history: readonly LoanBalance[]): readonly Fall[] | undefined {
  const points = oldestFirst(history);
  const falls: Fall[] = [];
  for (const [i, { date, balance }] of points.entries()) {
    const earlier = points[i - 1];
    const [before, after] = [Math.abs(earlier?.balance ?? 0), Math.abs(balance)];
    if (before - after < 0.005) continue;
    if (daysBetween(earlier!.date, date) > 7) return undefined;
    // The balance is that of the morning after.
    falls.push({ day: daysAfter(date, -1), before, after });
  }
  return falls;
}
