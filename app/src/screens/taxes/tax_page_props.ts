import type { TaxPerson } from "../../tax/person/index.ts";

/** What each card of the tax pages gets: everything it shows is a figure of these two. */
export interface TaxPageProps {
  readonly person: TaxPerson;
  readonly year: number;
}
