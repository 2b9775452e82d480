import { CorvaneStore } from "../../../services/corvane_store.ts";
import { showDone } from "../../../widgets/show_done.ts";
import { askName } from "../parts/ask_name.tsx";

interface Payer {
  readonly id: string;
  readonly name: string;
}

/** Asks for the name of somebody who sends a 1099 and isn't in Monarch. Without a payer it adds one. */
export function editPayer(year: number, payer?: Payer) {
  const store = CorvaneStore.instance;
  const id = payer?.id ?? `p${Date.now() * 1000}`;
  const remove = async ({ id, name }: Payer) => {
    const step = await store.editTaxYear(year, (it) => {
      const { [id]: _removed, ...payers } = it.payers ?? {};
      const amounts = Object.entries(it.amounts).filter(([key]) => !key.startsWith(`1099.${id}.`));
      return it.copyWith({ payers, amounts: Object.fromEntries(amounts) });
    });
    showDone(`Removed ${name}`, step);
  };
  return askName({
    title: payer ? "Payer" : "Add a payer",
    label: "Who sends the 1099",
    note: "Treasury Direct, a CD at another bank…",
    value: payer?.name ?? "",
    onSave: (name) => store.editTaxYear(year, (it) => it.copyWith({ payers: { ...it.payers, [id]: name } })),
    onRemove: payer && (() => remove(payer)),
  });
}
