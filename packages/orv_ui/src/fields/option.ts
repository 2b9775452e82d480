import type { ReactElement, ReactNode } from "react";

/** One of the things a choice offers. An option whose value is undefined stands for none of the others. */
export interface OrvOption<T> {
  value: T;
  label: string;
  /** A second line, where there is room for one. */
  detail?: string | undefined;
  icon?: ReactNode;
  /** The heading under which a sheet lists it, with its neighbours of the same. */
  group?: string | undefined;
  /** What a button of it is drawn in while it is chosen, in place of the accent. */
  color?: string;
  /** Its button can't be chosen, but says that there is such a thing. */
  disabled?: boolean;
}

/** Tells options apart also when two of them have the same label. */
export const keyOf = ({ value, label }: OrvOption<unknown>) => `${value} ${label}`;

/** The members of an enumeration as options, in its order or in that of `keys`. Icons are elements, not their names. */
export function optionsOf<K extends string>(
  table: { readonly [key in K]: { readonly label: string; readonly icon?: ReactElement } },
  keys = Object.keys(table) as K[],
): OrvOption<K>[] {
  return keys.map((value) => ({ value, label: table[value].label, icon: table[value].icon }));
}
