import { oncePerRecord } from "platform";
import type { TaxYear } from "../../../models/index.ts";

/** The boxes of the 1099s that are typed. */
export const FormBox = {
  int: { label: "Box 1 · Interest income" },
  div: { label: "Box 1a · Total ordinary dividends" },
  qdiv: { label: "Box 1b · Qualified dividends" },
  cgd: { label: "Box 2a · Capital gain distributions" },
  bst: { label: "Short-term gain or loss" },
  blt: { label: "Long-term gain or loss" },
} as const;
export type FormBox = keyof typeof FormBox;

/** The 1099s, each with its boxes. What a form reports is divided between the states at a move as one amount. */
export const FormPart = {
  int: { form: "1099-INT", boxes: ["int"] },
  div: { form: "1099-DIV", boxes: ["div", "qdiv", "cgd"] },
  b: { form: "1099-B", boxes: ["bst", "blt"] },
} as const satisfies {
  readonly [part: string]: { readonly form: string; readonly boxes: readonly FormBox[] };
};
export type FormPart = keyof typeof FormPart;

/** What was typed of the forms of one sender. */
export type TypedBoxes = { readonly [B in FormBox]?: number };

/** Where a box is kept among the amounts of a tax year. */
export const boxKey = (formId: string, box: FormBox | "") => `1099.${formId}.${box}`;
/** Where the part is kept that came between New Year and a move; `day` is its `moveKey`. */
export const beforeMoveKey = (formId: string, part: FormPart, day: string) =>
  `1099.${formId}.${part}.before.${day}`;

/** All typed boxes of a year, by the id of the form's sender. */
export const typedFormsOf = (year: TaxYear | undefined): ReadonlyMap<string, TypedBoxes> =>
  year ? formsIn(year) : new Map();

const formsIn = oncePerRecord((year: TaxYear): ReadonlyMap<string, TypedBoxes> => {
  const forms = new Map<string, TypedBoxes>();
  for (const key of Object.keys(year.amounts)) {
    const [, id, box] = /^1099\.(.+)\.(int|div|qdiv|cgd|bst|blt)$/.exec(key) ?? [];
    const amount = year.amount(key);
    if (id && box && amount !== undefined) forms.set(id, { ...forms.get(id), [box]: amount });
  }
  return forms;
});
