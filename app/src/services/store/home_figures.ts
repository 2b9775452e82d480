import { now } from "platform";
import { type Figures, TaxYear } from "../../models/index.ts";

/*
 * The typed figures of homes (interest, property tax) belong to the whole household: only its own tax
 * year keeps them, and every taxpayer's year shows them.
 */

const isOfHome = (key: string) => key.startsWith("home.");

const pick = (figures: Figures, wanted: (key: string) => boolean): Figures =>
  Object.fromEntries(Object.entries(figures).filter(([key]) => wanted(key)));

export const homeFigures = (figures: Figures = {}): Figures => pick(figures, isOfHome);

const otherFigures = (figures: Figures = {}): Figures => pick(figures, (key) => !isOfHome(key));

export function isSameFigures(a: Figures, b: Figures): boolean {
  const keys = Object.keys(a);
  return keys.length === Object.keys(b).length && keys.every((key) => key in b && a[key] === b[key]);
}

/** A taxpayer's year as they see it: the household's figures of homes take the place of their own. */
export function withHomesOf(own: TaxYear | undefined, household: TaxYear | undefined): TaxYear | undefined {
  const homes = homeFigures(household?.amounts);
  if (!household || Object.keys(homes).length === 0) return own;
  const amounts = { ...otherFigures(own?.amounts), ...homes };
  return own?.copyWith({ amounts }) ?? new TaxYear({ year: household.year, amounts, updatedAt: now() });
}

/** What of that is stored in the taxpayer's own year … */
export const withoutHomes = (year: TaxYear): TaxYear =>
  year.copyWith({ amounts: otherFigures(year.amounts) });

/** … and what in the household's. */
export const homesOf = ({ year, amounts, updatedAt }: TaxYear): TaxYear =>
  new TaxYear({ year, amounts: homeFigures(amounts), updatedAt });
