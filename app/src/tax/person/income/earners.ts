import { statusIn } from "../filing_answers.ts";
import type { TaxPerson } from "../tax_person.ts";
import { type Retiree, retiredOn } from "./retired_on.ts";

/** Whose the year's W-2s may be: of a couple nobody knows it, unless one of them had retired before. */
export function earnersIn(person: TaxPerson, year: number): readonly Retiree[] {
  if (statusIn(person.taxYears, year) !== "joint") return ["own"];
  const both = ["own", "spouse"] as const;
  const working = both.filter((who) => (retiredOn(who, person, year)?.year ?? year) >= year);
  return working.length > 0 ? working : both;
}
