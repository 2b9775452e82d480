import { pickOption } from "orv_ui";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { namesToChoose, type TaxPerson } from "../../../tax/person/index.ts";
import { answer } from "../parts/answer.ts";
import { inWords } from "../return/left_out/worked_year.ts";
import type { OpenMatter } from "./open_matter.ts";

/** Of whoever files alone, only their own accounts count. */
export function whoseAccounts(person: TaxPerson, year: number): readonly OpenMatter[] {
  const names = namesToChoose(person, year);
  if (names.length === 0) return [];
  const text = `Whose taxes are these? Monarch has accounts of ${inWords(names)}`;
  return [{ text, ask: () => askName(names, year), mayStay: true }];
}

async function askName(names: readonly string[], year: number): Promise<void> {
  const options = names.map((name) => ({ value: name, label: name }));
  const choice = await pickOption({ title: "Whose taxes are these?", options, value: undefined });
  if (!choice) return;
  await answer(year, `${choice.value}'s taxes`, () =>
    CorvaneStore.instance.editTaxProfile((it) => it.copyWith({ nameInBank: choice.value })),
  );
}
