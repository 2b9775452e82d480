/**
 * `build`, run again only when something that it has read of its sources is another object than the last time. So
 * nobody lists what it rests on. It reads plain members by name, calls no methods, and keeps no source for later.
 */
export function memoReads<A extends readonly object[], T>(build: (...sources: A) => T): (...sources: A) => T {
  let last: { readonly reads: readonly Reads[]; readonly value: T } | undefined;
  return (...sources) => {
    // Looking at them also tells whoever notes what this reads what it rests on.
    if (last?.reads.every((read, i) => isStill(read, sources[i]!))) return last.value;
    const noted = sources.map(noting);
    const value = build(...(noted.map(({ source }) => source) as readonly object[] as A));
    last = { reads: noted.map(({ reads }) => reads), value };
    return value;
  };
}

type Reads = ReadonlyMap<PropertyKey, unknown>;

const memberOf = (source: object, key: PropertyKey): unknown => source[key as keyof typeof source];

const isStill = (reads: Reads, source: object): boolean =>
  [...reads].every(([key, value]) => memberOf(source, key) === value);

function noting(source: object) {
  const reads = new Map<PropertyKey, unknown>();
  const get = (_: object, key: PropertyKey) => {
    const value = memberOf(source, key);
    reads.set(key, value);
    return value;
  };
  return { reads, source: new Proxy(source, { get }) };
}
