import { roundHalfAway } from "platform";
import { Formats } from "../../../models/index.ts";

/** $1,234.50 and −$1,234.50: with cents, so that the lines of a return add up to the cent. */
export function exactDollars(amount: number): string {
  const cents = roundHalfAway(amount, 2);
  return `${cents < 0 ? "−" : ""}${Formats.moneyExact(Math.abs(cents))}`;
}
