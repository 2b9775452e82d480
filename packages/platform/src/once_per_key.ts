/** `build`, worked out once for each key: a text, a number or nothing. */
export function oncePerKey<K extends string | number | undefined, T>(build: (key: K) => T): (key: K) => T {
  const built = new Map<K, { readonly value: T }>();
  return (key) => {
    const known = built.get(key);
    if (known) return known.value;
    const value = build(key);
    built.set(key, { value });
    return value;
  };
}
