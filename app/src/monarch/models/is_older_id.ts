/** Monarch's ids are numbers that rise. */
export const isOlderId = (one: string, other: string): boolean =>
  one.length === other.length ? one < other : one.length < other.length;
