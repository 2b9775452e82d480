import { sum } from "platform";
import { wholeDollars } from "../whole_dollars.ts";
import { whileResident } from "./state_income.ts";
import { type StateLine, type StateReturn, stateLine } from "./state_return.ts";
import type { StateYear } from "./state_year.ts";

interface Resident {
  readonly state: string;
  /** Before the credit. */
  readonly tax: number;
  /** Of the year, or of the property income, that was had while living there. */
  readonly share: number;
  /** All that the tax was measured by. */
  readonly income: number;
}

/**
 * What a state lets off for tax that others took on rent and sales there: neither more than theirs on that income
 * nor more than its own, and never more than all of its tax. `built` holds the others' returns.
 */
export function residentCredit(
  year: StateYear,
  built: readonly StateReturn[],
  { state, tax, share, income }: Resident,
): { readonly credit: number; readonly lines: readonly StateLine[] } {
  const lines: StateLine[] = [];
  let left = tax;
  for (const other of built) {
    const taxed = year.rentIn(other.state) * share;
    if (other.state === state || !other.rules || taxed <= 0 || other.sourcedAway <= 0) continue;
    const whole = other.sourcedAway + (other.residentDays >= 1 ? whileResident(year, other.state) : 0);
    const theirs = other.tax * partOf(taxed, whole);
    const amount = Math.min(theirs, tax * partOf(taxed, income), left);
    left -= amount;
    const note = `${other.state} taxed ${wholeDollars(taxed)} of rent received while living here`;
    lines.push(stateLine(-amount, `Credit for ${other.state} tax`, note));
  }
  return { credit: sum(lines, (line) => -line.amount), lines };
}

function partOf(part: number, whole: number): number {
  return whole > 0 ? Math.min(1, part / whole) : 0;
}
