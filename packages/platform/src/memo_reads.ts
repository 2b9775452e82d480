import { type Remarked, retold, withRemarks } from "./remarks.ts";

/**
 * `build`, run again only when something that it has read of its sources is another object than the last time. So
 * nobody lists what it rests on. It reads plain members by name, calls no methods, and keeps no source for later.
 */
export function memoReads<A extends readonly object[], T>(build: (...sources: A) => T): (...sources: A) => T {
  let last: { readonly reads: readonly Reads[]; readonly result: Remarked<T> } | undefined;
  return (...sources) => {
    // Looking at them also tells whoever notes what this reads what it rests on.
    if (last?.reads.every((read, i) => isStill(read, sources[i]!))) return retold(last.result);
    const noted = sources.map(noting);
    const result = withRemarks(() => build(...(noted.map(({ source }) => source) as readonly object[] as A)));
    last = { reads: noted.map(({ reads }) => reads), result };
    return retold(result);
  };
}

/**
 * Lets what `choose` gives count as one member: whoever reads it is built anew when it is another object, and not when
 * something has changed that was only looked at to choose.
 */
export function asMember<S extends object, T>(choose: (source: S) => T): (source: S) => T {
  const read = (source: S): T => {
    const noted = notedSources.get(source);
    if (!noted) return choose(source);
    const value = read(noted.source as S);
    noted.reads.set(read as Chosen, value);
    return value;
  };
  return read;
}

type Chosen = (source: object) => unknown;
type Reads = ReadonlyMap<PropertyKey | Chosen, unknown>;

/** What was handed to a `build`: the source that it stands for, and what was read of it. */
const notedSources = new WeakMap<
  object,
  { readonly source: object; readonly reads: Map<PropertyKey | Chosen, unknown> }
>();

const memberOf = (source: object, key: PropertyKey | Chosen): unknown =>
  typeof key === "function" ? key(source) : source[key as keyof typeof source];

const isStill = (reads: Reads, source: object): boolean =>
  [...reads].every(([key, value]) => memberOf(source, key) === value);

function noting(source: object) {
  const reads = new Map<PropertyKey | Chosen, unknown>();
  const get = (_: object, key: PropertyKey) => {
    const value = memberOf(source, key);
    reads.set(key, value);
    return value;
  };
  const noted = new Proxy(source, { get });
  notedSources.set(noted, { source, reads });
  return { reads, source: noted };
}
