import { rising, sorted } from "platform";
import type { TaxYear } from "../../models/index.ts";
import type { TaxPerson } from "./tax_person.ts";

/** The last year up to this one that answers what holds until it is answered anew. */
export const lastAnswer = (
  { taxYears }: Pick<TaxPerson, "taxYears">,
  year: number,
  answers: (it: TaxYear) => boolean,
): TaxYear | undefined =>
  sorted(
    [...taxYears.values()].filter((it) => it.year <= year && answers(it)),
    rising((it) => it.year),
  ).at(-1);
