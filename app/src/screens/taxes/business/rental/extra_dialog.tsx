import {
  OrvChoiceField,
  OrvEditDialog,
  OrvMoneyField,
  OrvSwitchField,
  OrvTextField,
  openDialog,
} from "orv_ui";
import { now } from "platform";
import { CardId, RentalExtra, type RentalProperty } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { showDone } from "../../../../widgets/show_done.ts";
import { useDraft } from "../../../../widgets/use_draft.ts";
import { extraLines, lineOf, lineText } from "./extra_lines.ts";

interface Props {
  rental: RentalProperty;
  year: number;
  /** None to add one. */
  extra: RentalExtra | undefined;
}

/** Asks for an expense that Monarch doesn't have. */
export const editExtra = (props: Props) => openDialog(<ExtraDialog {...props} />);

const options = extraLines.map((value) => ({ value: value as string, label: lineText(value) }));

function ExtraDialog({ rental, year, extra }: Props) {
  const draft = useDraft(RentalExtra, () =>
    extra
      ? { ...extra, line: lineOf(extra.line) ? extra.line : "management" }
      : { id: CardId.create(), line: "management", amount: undefined, addedAt: now() },
  );
  const { amount, withheld } = draft.values;

  /** Into the list as it is by then; an edited expense moves to its end. */
  const put = (edited: readonly RentalExtra[]) =>
    CorvaneStore.instance.editRentalYear(rental.id, year, (it) => {
      const others = it.extraList.filter(({ id }) => id !== draft.values.id);
      return it.copyWith({ extras: [...others, ...edited] });
    });

  const remove = async () => showDone(`Removed ${extra?.note || "the expense"}`, await put([]));
  return (
    <OrvEditDialog
      title={extra ? "Expense" : "Add expense"}
      what="expense"
      onSave={() => put([draft.record({ withheld: withheld || undefined })])}
      removeLabel="Remove"
      onRemove={extra && remove}
    >
      <OrvChoiceField label="Schedule E line" options={options} {...draft.field("line")} />
      <OrvMoneyField
        label="Amount"
        note={rental.share < 1 && "The whole property's; your share is applied."}
        required
        autoFocus={!extra}
        error={amount !== undefined && amount <= 0 ? "More than $0" : undefined}
        {...draft.field("amount")}
      />
      <OrvTextField
        label="What it was"
        hint="Management fees, from the year-end statement"
        capitals="sentences"
        {...draft.text("note")}
      />
      <OrvSwitchField
        label="Withheld from the rent"
        note="Taken out before the rent was deposited: the rent is grossed up by it too."
        {...draft.field("withheld")}
      />
    </OrvEditDialog>
  );
}
