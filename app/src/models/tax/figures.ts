import { type Field, map } from "orv_db";

/**
 * Values by a key that their readers agree on. An entry of another kind than its reader expects is
 * carried along as it is and counts as missing.
 */
export type Figures = { readonly [key: string]: unknown };

const asStored: Field<unknown> = { read: (json) => json, write: (value) => value };

export const figures: Field<Figures> = map(asStored);

export function figure(from: Figures | undefined, key: string): number | undefined {
  const value = from?.[key];
  return typeof value === "number" ? value : undefined;
}

/** The entries that are numbers, in their order. */
export function numbersOf(from: Figures | undefined): { [key: string]: number } {
  const numbers = Object.entries(from ?? {}).filter(
    (entry): entry is [string, number] => typeof entry[1] === "number",
  );
  return Object.fromEntries(numbers);
}
