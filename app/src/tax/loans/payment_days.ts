import { rising, sorted, sum } from "platform";
import { daysAfter, daysBetween } from "../days.ts";
import type { ChainPoint } from "./loan_chain.ts";

/** The days of a loan's payments, in order. */
export interface PaymentDays {
  readonly days: readonly string[];
  /** How many of them were made; the others are to come. */
  readonly made: number;
}

/** The days on which the lender was paid, and will be before a day. */
export function paymentsUntil(end: string, paid: readonly string[]): PaymentDays {
  const days: string[] = [];
  for (const day of paid.toSorted()) {
    // A second charge within the month is for the same payment.
    if (days.length === 0 || daysBetween(days.at(-1)!, day) >= 11) days.push(day);
  }
  const made = days.length;
  const last = Temporal.PlainDate.from(days.at(-1)!);
  const nextDay = () => last.add({ months: days.length - made + 1 }).toString();
  for (let day = nextDay(); day < end; day = nextDay()) days.push(day);
  return { days, made };
}

/** How early the balance may already have fallen. */
const earlyDays = 3;

/**
 * The number of the payment after which the first balance of a chain was seen: the one that puts every balance
 * between its own payment and the next, or misses that by the fewest days. Undefined when it misses by many.
 */
export function alignment(points: readonly ChainPoint[], { days }: PaymentDays): number | undefined {
  const due = days.map((day) => daysAfter(day, -earlyDays));
  const missed = ({ date, place }: ChainPoint, offset: number) => {
    const [paid, next] = [due[offset + place], due[offset + place + 1]];
    const early = paid !== undefined && date < paid ? daysBetween(date, paid) : 0;
    const late = next !== undefined && date >= next ? daysBetween(next, date) + 1 : 0;
    return early + late;
  };
  const first = -points.at(-1)!.place - 1;
  const offsets = Array.from({ length: days.length - first }, (_, i) => first + i);
  const costOf = (offset: number) => sum(points, (point) => missed(point, offset));
  const best = sorted(offsets, rising(costOf))[0]!;
  return costOf(best) <= 3 * points.length ? best : undefined;
}
