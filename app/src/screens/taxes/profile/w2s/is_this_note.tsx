import { useAction } from "orv_ui";
import type { Step } from "../../../../services/store/step.ts";
import { showDone } from "../../../../widgets/show_done.ts";
import { RowNote } from "../../parts/row_note.tsx";

interface Props {
  employer: string;
  /** Gives the form of the row above that employer. */
  onYes: () => Promise<Step>;
}

/** Under a form of which no job has the employer's name: without an answer its wages may count twice. */
export function IsThisNote({ employer, onYes }: Props) {
  const [take] = useAction("Could not save", async () => showDone(`It is ${employer}'s`, await onYes()));
  return <RowNote action={{ label: `Is this ${employer}?`, onTap: take }} />;
}
