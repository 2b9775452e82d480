import { formKey } from "../../../tax/person/index.ts";
import { askFigures, type FigureBox } from "../parts/ask_figures.tsx";
import { saveAmounts } from "../parts/save_amounts.ts";
import type { TaxPageProps } from "../tax_page_props.ts";

interface Question extends TaxPageProps {
  readonly title: string;
  /** Of the account or payer that sends the 1099-R. */
  readonly payerId: string;
  /** Their keys are those of `formKey`. */
  readonly boxes: readonly FigureBox[];
}

/** Asks for figures of a 1099-R, or of one payment of it. */
export function askFormBoxes({ title, payerId, boxes, person, year }: Question) {
  const taxYear = person.taxYears.get(year);
  const keyed = boxes.map((box) => ({ ...box, key: formKey(payerId, box.key) }));
  const values = Object.fromEntries(keyed.map(({ key }) => [key, taxYear?.amount(key)]));
  return askFigures({ title, boxes: keyed, values, onSave: (typed) => saveAmounts(year, typed) });
}

/** The boxes that every 1099-R of a payer has. */
export const payerBoxes: readonly FigureBox[] = [
  { key: "gross", label: "Box 1 · Gross distribution" },
  { key: "taxable", label: "Box 2a · Taxable amount", note: "Blank counts all of box 1." },
  { key: "withheld", label: "Box 4 · Federal tax withheld" },
  { key: "state", label: "Box 14 · State tax withheld" },
];
