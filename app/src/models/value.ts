type ValueClass<V> = new (values: V) => Readonly<V>;

/**
 * The base of a class whose instances hold the values they are made from, and getters. Unlike a
 * `record()` it is never stored: it is worked out from records or read from outside.
 */
export function value<V extends object>(): ValueClass<V> {
  return Value as unknown as ValueClass<V>;
}

class Value {
  constructor(values: object) {
    Object.assign(this, values);
  }
}
