import type { Fields } from "orv_db";
import { useState } from "react";

/** A record's class, which is made from the values `V`. */
interface RecordType<V, R> {
  new (values: V): R;
  readonly fields: Fields;
}

/** What a field of the kit takes to show a value and change it. */
interface Binding<T> {
  readonly value: T;
  readonly onChange: (value: T) => void;
}

type TextKey<V> = { [K in keyof V]-?: string extends V[K] ? K : never }[keyof V];

/** A record while it is being edited. */
export interface Draft<V, R> {
  readonly values: V;
  set(changes: Partial<V>): void;
  /** For a field in which a text is typed: `<OrvTextField {...draft.text("name")} />`. */
  text(key: TextKey<V>): Binding<string>;
  /** For every other field. */
  field<K extends keyof V>(key: K): Binding<V[K]>;
  /** The record to save: its texts are trimmed, and what is empty is unset where that is possible. */
  record(): R;
}

/** The draft of a record's class, for a part of an editor: `DraftOf<typeof Passenger>`. */
export type DraftOf<T> = T extends new (values: infer V) => infer R ? Draft<V, R> : never;

/** Edits a copy of a record, or the `first` values of a new one; those are asked for only once, with their new id. */
export function useDraft<V extends object, R>(type: RecordType<V, R>, first: () => NoInfer<V>): Draft<V, R> {
  const [values, setValues] = useState<V>(first);
  const set = (changes: object) => setValues((before) => ({ ...before, ...changes }));
  return {
    values,
    set,
    text: (key) => ({
      value: (values[key] as string | undefined) ?? "",
      onChange: (value) => set({ [key]: value }),
    }),
    field: (key) => ({ value: values[key], onChange: (value) => set({ [key]: value }) }),
    record: () => new type(tidied(type.fields, values)),
  };
}

/** The same values, as they are stored. */
function tidied<V extends object>(fields: Fields, values: V): V {
  const entries = Object.entries(values).map(([key, value]) => {
    const tidy = typeof value === "string" ? value.trim() : value;
    const isEmpty = tidy === "" || (Array.isArray(tidy) && tidy.length === 0);
    return [key, isEmpty && "isOptional" in fields[key]! ? undefined : tidy];
  });
  return Object.fromEntries(entries);
}
