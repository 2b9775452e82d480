import { sum } from "platform";
import type { TaxPerson } from "../tax_person.ts";
import { homeYears } from "./home_years.ts";
import { type Stage, stagesIn } from "./house_stages.ts";
import { rentalChecks } from "./rental_checks.ts";

/** What the 1098 of a house will say of a year, about: the estimates of its time as a home and as a rental together. */
export function wholeEstimate(house: Stage, year: number, person: TaxPerson): number {
  const estimates = new Map([
    ...homeYears(person, year).map(({ home, interestEstimate }) => [home.id, interestEstimate] as const),
    ...rentalChecks(person, year).map(
      ({ form, interest }) => [form.property.id, interest?.suggestion?.amount] as const,
    ),
  ]);
  return sum(stagesIn(year, house, person), ({ id }) => estimates.get(id));
}
