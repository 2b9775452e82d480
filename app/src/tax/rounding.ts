import { roundHalfAway } from "platform";

/**
 * Takes the tiny errors of binary fractions out of an amount. Cents that add up to 200,000 may come out a hair
 * above it, and so beyond a limit; half a dollar may come out as less than half.
 */
export const exact = (amount: number) => roundHalfAway(amount, 6);

export const toWholeDollars = (amount: number) => roundHalfAway(exact(amount));

/** To four decimals, as the forms of the states have it. */
export const toFormShare = (share: number) => toWholeDollars(share * 10_000) / 10_000;
