import EmptyIcon from "@mui/icons-material/Add";
import DoneIcon from "@mui/icons-material/CheckCircle";
import { askNumber, OrvRow } from "orv_ui";
import { FederalInput, inputKey, wholeDollars } from "../../../tax/index.ts";
import styles from "./figure_row.module.css";
import { saveAmounts } from "./save_amounts.ts";
import { sayIfCleared } from "./say_cleared.ts";

interface Props {
  year: number;
  input: FederalInput;
  typed: number | undefined;
  /** What follows from the user's answers, and counts without being typed. */
  answered?: number | undefined;
  /** What the bank data says; nothing when it saw nothing. */
  seen: number | undefined;
  /** Said below its name. */
  note?: string | undefined;
}

/** An amount of a year that is typed, and what Monarch knows about it. */
export function FigureRow({ year, input, typed, answered = 0, seen = 0, note }: Props) {
  const { label, help, signed } = { signed: false, ...FederalInput[input] };
  const counted = answered > (typed ?? 0) ? answered : typed;
  const isNew = seen >= 0.5 && Math.abs(seen - (counted ?? 0)) >= 0.5;
  const source = counted === typed ? note : "From the payments above";
  const ask = () =>
    askNumber({
      title: label,
      label: "Amount",
      note: help,
      prefix: "$",
      signed,
      required: true,
      value: typed,
      suggestion: seen >= 0.5 ? { label: `Use Monarch's ${wholeDollars(seen)}`, value: seen } : undefined,
      onSave: (amount) => sayIfCleared(label, amount, saveAmounts(year, { [inputKey(input)]: amount })),
    });
  return (
    <div className={styles.row} data-typed={counted !== undefined || undefined}>
      <OrvRow
        icon={counted === undefined ? <EmptyIcon /> : <DoneIcon />}
        title={label}
        saysAll
        detail={isNew ? `Monarch saw ${wholeDollars(seen)}` : source}
        amount={counted === undefined ? "—" : wholeDollars(counted)}
        onTap={ask}
      />
    </div>
  );
}
