import { ofYear } from "../of_year.ts";

export interface SsaTotals {
  /** The year's benefits, less what was repaid. */
  readonly net: number;
  readonly withheld: number;
}

/** None without benefits. */
export const ssaTotals = ofYear(["payments", "profile", "taxYears"], (): SsaTotals | undefined => undefined);
