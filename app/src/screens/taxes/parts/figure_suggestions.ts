import type { FederalInput } from "../../../tax/index.ts";
import { paymentSuggestions, type TaxPerson } from "../../../tax/person/index.ts";

/** What the bank data says about amounts that are typed. It counts only once the user has taken it. */
export const figureSuggestions = (
  person: TaxPerson,
  year: number,
): { readonly [M in FederalInput]?: number } => paymentSuggestions(person, year);
