/** Makes a map of records by the text in one of their fields; a later record takes an earlier one's place. */
export const byKey =
  <R extends { readonly [key in K]: string }, K extends string>(field: K) =>
  (records: readonly R[]): ReadonlyMap<string, R> =>
    new Map(records.map((record) => [record[field], record]));
