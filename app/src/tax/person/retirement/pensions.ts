import { ofYear } from "../of_year.ts";

/** The government pensions that North Carolina leaves untaxed. */
export const baileyPensions = ofYear(["payments", "accounts", "taxYears", "categories"], (): number => 0);
