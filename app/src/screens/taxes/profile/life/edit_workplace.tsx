import { OrvDayField, OrvEditDialog, OrvTextField, openDialog } from "orv_ui";
import { now } from "platform";
import { CardId, Workplace } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { StateField } from "../../../../widgets/address/state_field.tsx";
import { knownState } from "../../../../widgets/address/us_states.ts";
import { showDone } from "../../../../widgets/show_done.ts";
import { useDraft } from "../../../../widgets/use_draft.ts";
import { timelineDays } from "./timeline_days.ts";

/** Asks since when somebody works where. Without a workplace it adds one. */
export const editWorkplace = (workplace?: Workplace): Promise<void> =>
  openDialog<void>(<JobDialog workplace={workplace} />);

function JobDialog({ workplace }: { workplace: Workplace | undefined }) {
  const store = CorvaneStore.instance;
  const draft = useDraft(
    Workplace,
    () => workplace ?? { id: CardId.create(), employer: "", state: "", from: undefined, addedAt: now() },
  );
  const remove = async (id: string) => showDone("Deleted the job", await store.deleteWorkplace(id));
  return (
    <OrvEditDialog
      title={workplace ? "Edit job" : "Started a job"}
      what="job"
      onSave={() => store.saveWorkplace(draft.record(), workplace)}
      onRemove={workplace && (() => remove(workplace.id))}
    >
      <OrvTextField
        label="Employer"
        capitals="words"
        required
        autoFocus={!workplace}
        {...draft.text("employer")}
      />
      <StateField
        required
        note="Where the work was done"
        value={knownState(draft.values.state)}
        onChange={(state) => draft.set({ state })}
      />
      <OrvDayField label="Started" required {...timelineDays()} {...draft.field("from")} />
    </OrvEditDialog>
  );
}
