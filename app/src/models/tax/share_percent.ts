import { sum } from "platform";
import { asNumber } from "../lenient.ts";
import { type Figures, figure } from "./figures.ts";

/** The sum of all taxpayers' percents of a home or rental. */
export function totalOfShares(shares: Figures | undefined): number {
  return sum(Object.values(shares ?? {}), asNumber);
}

/**
 * A person's percent of a home or rental. The household (no taxpayer) holds `ownership`, all of it when
 * that is unset; a taxpayer without a share of their own is taken to hold what nobody else does.
 */
export function sharePercent(
  ownership: number | undefined,
  shares: Figures | undefined,
  taxpayerId: string | undefined,
): number {
  const household = ownership ?? 100;
  if (taxpayerId === undefined) return household;
  return figure(shares, taxpayerId) ?? Math.max(0, 100 - household - totalOfShares(shares));
}
