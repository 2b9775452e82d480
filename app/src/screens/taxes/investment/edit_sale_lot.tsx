import { OrvDayField, OrvEditDialog, OrvMoneyField, openDialog } from "orv_ui";
import { now } from "platform";
import { Formats, SaleLot } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { isLongTerm, wholeDollars } from "../../../tax/index.ts";
import { showDone } from "../../../widgets/show_done.ts";
import { useDraft } from "../../../widgets/use_draft.ts";
import styles from "../parts/dialog_texts.module.css";
import { timelineDays } from "../profile/life/timeline_days.ts";

interface Props {
  /** The transaction that sold. */
  readonly txnId: string;
  readonly sold: Temporal.PlainDate;
  readonly proceeds: number;
  readonly lot: SaleLot | undefined;
}

/** Asks what was paid, and when, for something that was sold. */
export const editSaleLot = (props: Props): Promise<void> => openDialog<void>(<LotDialog {...props} />);

function LotDialog({ txnId, sold, proceeds, lot }: Props) {
  const store = CorvaneStore.instance;
  const draft = useDraft(
    SaleLot,
    () => lot ?? { txnId, basis: undefined, acquired: undefined, addedAt: now() },
  );
  const { basis, acquired } = draft.values;
  const clear = async () => showDone("Cleared the cost basis", await store.deleteSaleLot(txnId));
  return (
    <OrvEditDialog
      title={`Sold ${Formats.day(sold)} for ${wholeDollars(proceeds)}`}
      onSave={() => store.saveSaleLot(draft.record(), lot)}
      removeLabel="Clear"
      onRemove={lot && clear}
    >
      <OrvMoneyField
        label="Cost basis"
        note="What you paid for what was sold, fees included"
        required
        autoFocus
        {...draft.field("basis")}
      />
      <OrvDayField label="Bought on" required {...timelineDays()} {...draft.field("acquired")} />
      {basis !== undefined && acquired && (
        <p className={styles.result}>{gainText(proceeds - basis, isLongTerm(acquired, sold))}</p>
      )}
    </OrvEditDialog>
  );
}

const gainText = (gain: number, isLong: boolean) =>
  `${isLong ? "Long" : "Short"}-term ${gain < 0 ? "loss" : "gain"} of ${wholeDollars(Math.abs(gain))}`;
