import { Formats } from "../../../models/index.ts";

/** Whether it can be added to dollars. What names no currency is in dollars. */
export const isDollars = (currency: string | undefined): boolean =>
  currency === undefined || currency.trim() === "" || currency.trim().toUpperCase() === "USD";

/** "$1,000.00", and "1,000.00 EUR" of another currency: one sign would make them look as if they added up. */
export function moneyIn(cents: number, currency: string | undefined): string {
  const dollars = Formats.moneyExact(cents / 100);
  if (isDollars(currency)) return dollars;
  const code = currency!.trim();
  // Of points and the like the feed gives an address that explains them.
  return `${dollars.replace("$", "")} ${/^[a-z]{3,5}$/i.test(code) ? code.toUpperCase() : "units"}`;
}

/** With a "+" before what came in. */
export const signedMoney = (cents: number, currency: string | undefined): string =>
  `${cents > 0 ? "+" : ""}${moneyIn(cents, currency)}`;
