import { rising, sorted } from "platform";

/** Sums that are looked at: more than the few payments of one bill have, and quick whatever a bank has seen. */
const mostSums = 20_000;

interface How<T> {
  readonly amountOf: (item: T) => number;
  /** By how many dollars their sum may differ. */
  readonly within: number;
  /** How many there may be. */
  readonly most?: number;
}

/**
 * Which of the items make a total: those that come nearest, where a dollar more or less is as near, and of these the
 * fewest. Of more items than can be tried the first ones are, so the likeliest come first.
 */
export function whichMake<T>(
  total: number,
  items: readonly T[],
  { amountOf, within, most = Infinity }: How<T>,
): readonly T[] | undefined {
  const highest = inCents(total + within);
  const bySum = new Map<number, readonly T[]>([[0, []]]);
  let left = mostSums;
  for (const item of items) {
    left -= bySum.size;
    if (left < 0) break;
    for (const [before, some] of [...bySum]) {
      const sum = before + inCents(amountOf(item));
      const known = bySum.get(sum)?.length ?? Infinity;
      if (some.length < most && sum <= highest && some.length + 1 < known) bySum.set(sum, [...some, item]);
    }
  }
  const found = [...bySum].flatMap(([sum, some]) => {
    const off = Math.abs(sum - inCents(total)) / 100;
    return some.length > 0 && off <= within ? { some, off: Math.max(1, off) } : [];
  });
  return sorted(
    found,
    rising(({ off }) => off),
    rising(({ some }) => some.length),
  )[0]?.some;
}

const inCents = (dollars: number) => Math.round(dollars * 100);
