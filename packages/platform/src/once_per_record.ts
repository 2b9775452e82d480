/** `build`, worked out once for each record: an unchanged record gives the same object again. */
export function oncePerRecord<R extends object, T>(build: (record: R) => T): (record: R) => T {
  const built = new WeakMap<R, { readonly value: T }>();
  return (record) => {
    const known = built.get(record);
    if (known) return known.value;
    const value = build(record);
    built.set(record, { value });
    return value;
  };
}
