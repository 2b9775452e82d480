import { sum } from "platform";
import { asNumber } from "../lenient.ts";
import { type Figures, figure } from "./figures.ts";

/** The sum of all taxpayers' percents of a home or rental. */
export function totalOfShares(shares: Figures | undefined): number {
  return sum(Object.values(shares ?? {}), asNumber);
}

/**
 * A person's percent of a home or rental. The household (no taxpayer) holds `ownership`, all of it when that is unset.
 */
export function sharePercent(
  ownership: number | undefined,
  shares: Figures | undefined,
  taxpayerId: string | undefined,
): number {
  return taxpayerId === undefined ? (ownership ?? 100) : (figure(shares, taxpayerId) ?? 0);
}

/** The percent that neither the household nor a taxpayer is said to own. It may be somebody's who isn't known here. */
export const unclaimedPercent = (ownership: number | undefined, shares: Figures | undefined): number =>
  Math.max(0, 100 - (ownership ?? 100) - totalOfShares(shares));
