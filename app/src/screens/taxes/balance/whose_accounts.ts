import { namesToChoose, type TaxPerson } from "../../../tax/person/index.ts";
import { inWords } from "../return/left_out/worked_year.ts";
import { askNameInBank } from "../taxpayers/ask_name_in_bank.ts";
import type { OpenMatter } from "./open_matter.ts";

/** Of whoever files alone, only their own accounts count. */
export function whoseAccounts(person: TaxPerson, year: number): readonly OpenMatter[] {
  const names = namesToChoose(person, year);
  if (names.length === 0) return [];
  const text = `Whose taxes are these? Monarch has accounts of ${inWords(names)}`;
  return [{ text, ask: () => askNameInBank(names, year), mayStay: true }];
}
