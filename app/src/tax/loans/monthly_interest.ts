import { roundHalfAway } from "platform";

/** Rounded as lenders do it: on the amount in cents. */
export const toCents = (amount: number) => roundHalfAway(amount * 100) / 100;

/** What a lender charges for a month on what is owed; the rate is that of a year, in percent. */
export const monthlyInterest = (balance: number, rate: number) => toCents((balance * rate) / 1200);

/** How one scheduled payment splits up. */
export function payOnce(balance: number, payment: number, rate: number) {
  const interest = monthlyInterest(balance, rate);
  const principal = Math.min(balance, payment - interest);
  return { interest, principal, left: toCents(balance - principal) };
}
