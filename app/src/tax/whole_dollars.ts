import { groupDigits, roundHalfAway } from "platform";

/** Dollars without cents, as notes on a return have them: $1,234 and −$1,234. */
export function wholeDollars(amount: number): string {
  return `${amount < 0 ? "−" : ""}$${groupDigits(`${roundHalfAway(Math.abs(amount))}`)}`;
}
