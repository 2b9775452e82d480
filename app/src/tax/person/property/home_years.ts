import type { PersonalHome } from "../../../models/index.ts";
import { ofWholeYear } from "../of_year.ts";

/** A home's figures of one year. */
export interface HomeYear {
  readonly home: PersonalHome;
}

/** What Schedule A takes of the homes, at the owner's share. */
export interface HomeTotals {
  /** The homes whose mortgage interest counts. */
  readonly counted: ReadonlySet<string>;
  readonly interest: number;
  readonly tax: number;
}

/** The homes that were owned in the year. */
export const homeYears = ofWholeYear((): readonly HomeYear[] => []);

export const homeTotals = ofWholeYear((): HomeTotals => ({ counted: new Set(), interest: 0, tax: 0 }));
