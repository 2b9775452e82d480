import { rising, sorted } from "platform";

/** Names that differ only in case or in the blanks around them are one name: this is its key. */
export const nameKey = (name: string): string => name.trim().toLowerCase();

/** Each name once, as it was written first, in the order of their keys. */
export function distinctNames(names: Iterable<string>): readonly string[] {
  const byKey = new Map<string, string>();
  for (const name of names) {
    const key = nameKey(name);
    if (key !== "" && !byKey.has(key)) byKey.set(key, name.trim());
  }
  return sorted(
    byKey,
    rising(([key]) => key),
  ).map(([, name]) => name);
}
