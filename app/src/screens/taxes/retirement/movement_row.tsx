import MoreIcon from "@mui/icons-material/ArrowDropDownCircleOutlined";
import OutIcon from "@mui/icons-material/CallMade";
import InIcon from "@mui/icons-material/CallReceived";
import OpenIcon from "@mui/icons-material/HelpOutlined";
import MovedIcon from "@mui/icons-material/SyncAlt";
import { OrvIconButton, OrvRow, pickOption, useAction } from "orv_ui";
import { now } from "platform";
import { Formats, RetirementFlow, RetirementMark } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { wholeDollars } from "../../../tax/index.ts";
import { beforeDeadline, isUndecided, type Movement, yearsFor } from "../../../tax/person/index.ts";
import { CorvanePill } from "../../../widgets/corvane_pill.tsx";
import { showMonarchTransaction } from "../../../widgets/monarch/transactions/transaction_sheet.tsx";
import { answer } from "../parts/answer.ts";
import { isCurrent, type MovementAnswer, movementAnswers } from "./movement_answers.ts";
import styles from "./movement_row.module.css";

const icons: { readonly [F in RetirementFlow]: typeof InIcon } = {
  contribution: InIcon,
  distribution: OutIcon,
  rollover: MovedIcon,
  conversion: MovedIcon,
  internal: MovedIcon,
};

interface Props {
  movement: Movement;
  year: number;
}

/** Money that went into or out of an account: what it was, or the question; two taps correct it. */
export function MovementRow({ movement, year }: Props) {
  const { txn, flow, answered } = movement;
  const isOpen = isUndecided(movement);
  const hasTwoYears = flow === "contribution" && beforeDeadline(txn);
  const counts = flow !== "internal" && (isOpen || !hasTwoYears || movement.year === year);
  const Icon = isOpen ? OpenIcon : icons[flow];
  const question = questionOf(movement);

  const [ask] = useAction("Could not save", async () => {
    const options = movementAnswers(movement);
    const value = options.find((option) => isCurrent(movement, option.value))?.value;
    const choice = await pickOption({ title: question, options, value });
    const [first, second] = yearsFor(txn);
    const other = first === year ? second : first;
    if (choice) await answer(year, choice.label, () => save(movement, choice.value), other);
  });
  return (
    <div className={styles.row} data-open={isOpen || undefined}>
      <OrvRow
        icon={<Icon />}
        title={isOpen ? openText(movement) : RetirementFlow[flow].label}
        saysAll
        detail={`${Formats.day(Temporal.PlainDate.from(txn.date))}${answered || isOpen ? "" : " (by its pattern)"}`}
        pills={
          hasTwoYears &&
          !isOpen && (
            <CorvanePill
              label={`${counts ? "FOR" : "COUNTS ON"} ${movement.year}`}
              tone={counts ? "warning" : "muted"}
            />
          )
        }
        amount={wholeDollars(Math.abs(txn.amount))}
        ended={!counts}
        onTap={() => showMonarchTransaction(txn)}
        end={<OrvIconButton icon={<MoreIcon />} label={question} onTap={ask} />}
      />
    </div>
  );
}

function questionOf(movement: Movement): string {
  const { txn, flow, isDoubted } = movement;
  if (isDoubted || flow !== "contribution" || !beforeDeadline(txn)) return "What was it?";
  return isUndecided(movement) ? "Which year is it for?" : "Which year, or what was it?";
}

function openText({ txn, isDoubted }: Movement): string {
  if (isDoubted) return "More than a year's contribution: what was it?";
  const [year, other] = yearsFor(txn);
  return `A contribution: for ${year} or ${other}?`;
}

function save({ txn }: Movement, said: MovementAnswer) {
  const store = CorvaneStore.instance;
  if (said === "guess") return store.deleteRetirementMark(txn.id);
  const mark = new RetirementMark({ txnId: txn.id, ...said, addedAt: now() });
  return store.saveRetirementMark(mark, store.retirementMarks.get(txn.id));
}
