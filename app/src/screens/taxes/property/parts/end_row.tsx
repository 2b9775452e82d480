import DeleteIcon from "@mui/icons-material/DeleteOutlined";
import { OrvActionList, OrvIconButton, OrvRow, OrvSection, useAction } from "orv_ui";
import { Formats } from "../../../../models/index.ts";
import type { Step } from "../../../../services/store/step.ts";
import { showDone } from "../../../../widgets/show_done.ts";

interface Props {
  /** What became of the home or rental. */
  as: string;
  lastDay: Temporal.PlainDate;
  onEdit: () => unknown;
  /** Lets it go on as if it had never ended. */
  onRemove: () => Promise<Step>;
  /** What came with the end, and isn't removed with it: "The move" */
  stays?: string | undefined;
}

/** The end of a home or rental in its editor, from where it is changed or taken back. */
export function EndRow({ as, lastDay, onEdit, onRemove, stays }: Props) {
  const done = stays ? `Removed the end. ${stays} that came with it stays` : "Removed the end";
  const [remove] = useAction("Could not remove", async () => showDone(done, await onRemove()));
  return (
    <OrvSection title="Ended">
      <OrvActionList>
        <OrvRow
          title={as}
          detail={`Last day ${Formats.day(lastDay)}`}
          onTap={onEdit}
          end={<OrvIconButton icon={<DeleteIcon />} label="Remove the end" onTap={remove} />}
        />
      </OrvActionList>
    </OrvSection>
  );
}
