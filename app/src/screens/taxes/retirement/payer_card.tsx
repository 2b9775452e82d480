import EditIcon from "@mui/icons-material/EditOutlined";
import { OrvIconButton } from "orv_ui";
import type { TaxYear } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { wholeDollars } from "../../../tax/index.ts";
import { formKey } from "../../../tax/person/index.ts";
import { AccountBadge, payerBadge } from "../parts/account_badge.tsx";
import { askName } from "../parts/ask_name.tsx";
import { CheckRow } from "../parts/check_row.tsx";
import { FormsButton } from "../parts/forms_button.tsx";
import { TaxCard } from "../parts/tax_card.tsx";
import type { TaxPageProps } from "../tax_page_props.ts";
import { askFormBoxes, payerBoxes } from "./ask_form_boxes.ts";
import { PlanRow } from "./plan_row.tsx";

interface Payer {
  readonly id: string;
  readonly name: string;
}

/** A payer whose 1099-R Monarch doesn't see coming: an old employer's plan, an annuity. */
export function PayerCard({ payer, person, year }: TaxPageProps & { payer: Payer }) {
  const { id, name } = payer;
  const typed = (box: string) => person.taxYears.get(year)?.amount(formKey(id, box));
  const gross = typed("gross");
  const form = { payerId: id, person, year };
  return (
    <TaxCard
      title={name}
      badge={<AccountBadge kind={payerBadge} />}
      blurb="Not in Monarch"
      end={
        <>
          <FormsButton year={year} />
          <OrvIconButton icon={<EditIcon />} label={`Edit ${name}`} onTap={() => askPayer(year, payer)} />
        </>
      }
    >
      <CheckRow
        mark={gross === undefined ? "open" : "done"}
        tag="1099-R"
        caption={
          gross === undefined
            ? "Gross, taxable and withheld"
            : `Taxable ${wholeDollars(typed("taxable") ?? gross)} · withheld ${wholeDollars(typed("withheld") ?? 0)}`
        }
        amount={gross}
        onTap={() => askFormBoxes({ ...form, title: `${name} · 1099-R`, boxes: payerBoxes })}
      />
      <PlanRow {...form} />
    </TaxCard>
  );
}

/** Asks who sends a 1099-R; without one, for a new payer. */
export function askPayer(year: number, payer?: Payer) {
  const id = payer?.id ?? `r~${Date.now() * 1000}`;
  const edit = (change: (it: TaxYear) => TaxYear) => CorvaneStore.instance.editTaxYear(year, change);
  return askName({
    title: payer ? "1099-R payer" : "Add a 1099-R",
    label: "Who sends the 1099-R",
    note: "An old employer's plan, a pension, an annuity…",
    value: payer?.name ?? "",
    onSave: (name) => edit((it) => it.copyWith({ payers: { ...it.payers, [id]: name } })),
    onRemove: payer && (() => edit((it) => withoutPayer(it, id))),
  });
}

function withoutPayer(taxYear: TaxYear, id: string): TaxYear {
  const keep = <T,>(from: { readonly [key: string]: T }, isKept: (key: string) => boolean) =>
    Object.fromEntries(Object.entries(from).filter(([key]) => isKept(key)));
  return taxYear.copyWith({
    payers: keep(taxYear.payers ?? {}, (key) => key !== id),
    amounts: keep(taxYear.amounts, (key) => !key.startsWith(formKey(id, ""))),
  });
}
