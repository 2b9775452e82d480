import { memoLast, oncePerKey, oncePerRecord } from "platform";
import type { TaxPerson } from "./tax_person.ts";

/**
 * A figure of a person's year, worked out once until something that it `reads` has changed. Name only what it needs:
 * then a typed amount works out nothing that rests on the bank data alone. A figure can read another one by handing on
 * `from`, when it names all that the other reads.
 */
export function ofYear<K extends keyof TaxPerson, T>(
  reads: readonly K[],
  work: (from: Pick<TaxPerson, K>, year: number) => T,
): (person: Pick<TaxPerson, K>, year: number) => T {
  const years = oncePerKey((year: number) =>
    memoLast((...values: readonly TaxPerson[K][]) =>
      work(Object.fromEntries(reads.map((key, i) => [key, values[i]])) as Pick<TaxPerson, K>, year),
    ),
  );
  // Whoever goes back to another person or year has them as they were.
  return ofEach((person, year) => years(year)(...reads.map((key) => person[key])));
}

/** The same for a figure that rests on nearly everything: it is worked out once for each person as they are. */
export const ofWholeYear = <T>(
  work: (person: TaxPerson, year: number) => T,
): ((person: TaxPerson, year: number) => T) => ofEach(work);

function ofEach<P extends object, T>(work: (person: P, year: number) => T): (person: P, year: number) => T {
  const years = oncePerRecord((person: P) => oncePerKey((year: number) => work(person, year)));
  return (person, year) => years(person)(year);
}
