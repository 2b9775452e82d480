import { OrvDayField, OrvEditDialog, OrvTextField, openDialog } from "orv_ui";
import { now } from "platform";
import { CardId, TaxAddress } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { StateField } from "../../../../widgets/address/state_field.tsx";
import { knownState, taxesLocally } from "../../../../widgets/address/us_states.ts";
import { showDone } from "../../../../widgets/show_done.ts";
import { useDraft } from "../../../../widgets/use_draft.ts";
import { timelineDays } from "./timeline_days.ts";

/** Asks since when somebody lives where. Without an address it adds a move, which may have begun on a day known. */
export const editTaxAddress = (address?: TaxAddress, from?: Temporal.PlainDate): Promise<void> =>
  openDialog<void>(<MoveDialog address={address} from={from} />);

interface Props {
  address: TaxAddress | undefined;
  from: Temporal.PlainDate | undefined;
}

function MoveDialog({ address, from }: Props) {
  const store = CorvaneStore.instance;
  const draft = useDraft(
    TaxAddress,
    () => address ?? { id: CardId.create(), state: store.taxAddresses[0]?.state ?? "", from, addedAt: now() },
  );
  const state = knownState(draft.values.state);
  const asksCity = taxesLocally(state);
  const save = () =>
    store.saveTaxAddress(
      draft.record({ city: asksCity ? draft.values.city : undefined, until: undefined }),
      address,
    );
  const remove = async (id: string) => showDone("Deleted the move", await store.deleteTaxAddress(id));
  return (
    <OrvEditDialog
      title={address ? "Edit move" : "Moved"}
      what="move"
      onSave={save}
      onRemove={address && (() => remove(address.id))}
    >
      <StateField required value={state} onChange={(state) => draft.set({ state })} />
      {asksCity && (
        <OrvTextField
          label="City or county"
          note="This state lets localities tax income too."
          capitals="words"
          {...draft.text("city")}
        />
      )}
      <OrvDayField label="Moved in" required {...timelineDays()} {...draft.field("from")} />
    </OrvEditDialog>
  );
}
