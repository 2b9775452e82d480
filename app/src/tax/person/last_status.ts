import { falling, sorted } from "platform";
import type { FilingStatus, TaxYear } from "../../models/index.ts";

/**
 * How the person files in a year, or until that is answered, how in the years before: a couple stays one on New
 * Year's Day.
 */
export function lastStatus(taxYears: ReadonlyMap<number, TaxYear>, year: number): FilingStatus | undefined {
  const answered = [...taxYears.values()].filter((it) => it.year <= year && it.filingStatus);
  return sorted(
    answered,
    falling((it) => it.year),
  )[0]?.filingStatus;
}
