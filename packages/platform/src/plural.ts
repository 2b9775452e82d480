/** "1 card", "3 cards", "2 matches": `many` is needed only where an "s" doesn't do. */
export const plural = (count: number, one: string, many = `${one}s`): string =>
  `${count} ${count === 1 ? one : many}`;
