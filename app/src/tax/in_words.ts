/** "A, B and C" */
export const inWords = (names: readonly string[]): string => new Intl.ListFormat("en-GB").format(names);
