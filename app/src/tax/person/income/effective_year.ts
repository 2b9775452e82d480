import type { TaxYear } from "../../../models/index.ts";
import { ofWholeYear } from "../of_year.ts";

/** What was typed for the year, completed with what the bank data knows. It is never stored. */
export const effectiveYear = ofWholeYear((person, year): TaxYear | undefined => person.taxYears.get(year));
