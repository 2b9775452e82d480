import { CorvaneStore } from "../../../services/corvane_store.ts";
import { newPayerId, type Payer, type PayerKind, withoutPayer } from "../../../tax/person/index.ts";
import { showDone } from "../../../widgets/show_done.ts";
import { askName } from "./ask_name.tsx";

const words = {
  investment: {
    title: "Payer",
    adding: "Add a payer",
    label: "Who sends the 1099",
    note: "Treasury Direct, a CD at another bank…",
  },
  retirement: {
    title: "1099-R payer",
    adding: "Add a 1099-R",
    label: "Who sends the 1099-R",
    note: "An old employer's plan, a pension, an annuity…",
  },
} as const satisfies { readonly [K in PayerKind]: object };

/** Asks for the name of somebody who sends a form and isn't in Monarch. Without a payer it adds one. */
export function editPayer(year: number, kind: PayerKind, payer?: Payer) {
  const store = CorvaneStore.instance;
  const { title, adding, label, note } = words[kind];
  const id = payer?.id ?? newPayerId(kind);
  const remove = async ({ id, name }: Payer) =>
    showDone(`Removed ${name}`, await store.editTaxYear(year, (it) => withoutPayer(it, id)));
  return askName({
    title: payer ? title : adding,
    label,
    note,
    value: payer?.name ?? "",
    onSave: (name) => store.editTaxYear(year, (it) => it.copyWith({ payers: { ...it.payers, [id]: name } })),
    onRemove: payer && (() => remove(payer)),
  });
}
