import { roundHalfAway } from "platform";

/** How many items are tried: enough for one withdrawal, and quick whatever the account has seen. */
const tried = 12;

/** The first two, else three, of the items whose amounts make up the target to a dollar. */
export function splitInto<T>(
  target: number,
  items: readonly T[],
  amountOf: (item: T) => number,
): readonly T[] | undefined {
  const some = items.slice(0, tried);
  return combination(some, 2, target, amountOf) ?? combination(some, 3, target, amountOf);
}

function combination<T>(
  items: readonly T[],
  size: number,
  target: number,
  amountOf: (item: T) => number,
): readonly T[] | undefined {
  if (size === 0) return Math.abs(roundHalfAway(target, 2)) <= 1 ? [] : undefined;
  for (const [i, item] of items.entries()) {
    const rest = combination(items.slice(i + 1), size - 1, target - amountOf(item), amountOf);
    if (rest) return [item, ...rest];
  }
  return undefined;
}
