import DoneIcon from "@mui/icons-material/CheckCircle";
import WarningIcon from "@mui/icons-material/ErrorOutlined";
import OpenIcon from "@mui/icons-material/RadioButtonUnchecked";
import Button from "@mui/material/Button";
import { OrvRow, useAction } from "orv_ui";
import type { ReactNode } from "react";
import { wholeDollars } from "../../../tax/index.ts";
import styles from "./check_row.module.css";

const marks = {
  done: { Icon: DoneIcon, says: "Done" },
  open: { Icon: OpenIcon, says: "Open" },
  warning: { Icon: WarningIcon, says: "Needs a look" },
} as const;
export type RowMark = keyof typeof marks;

export interface RowAction {
  readonly label: string;
  /** Of what it writes, a failure is told. */
  readonly onTap: () => unknown;
}

interface Props {
  mark: RowMark;
  /** The form or the matter, in a word: "1099-INT", "PLAN". */
  tag: string;
  caption: ReactNode;
  /** A second line, where the caption alone doesn't say enough. */
  detail?: ReactNode;
  /** Dollars, or a text in their place. */
  amount?: number | string | undefined;
  /** What there is to do, on a button at the end. */
  action?: RowAction | undefined;
  /** Beside the tag, such as an explanation. */
  beside?: ReactNode;
  onTap?: (() => void) | undefined;
}

/** Something that a return needs: whether it is there, and how much it is. */
export function CheckRow({ mark, tag, caption, detail, amount, action, beside, onTap }: Props) {
  const { Icon, says } = marks[mark];
  const [act] = useAction("Could not save", () => action?.onTap());
  return (
    <div className={styles.row} data-mark={mark} data-tag={tag}>
      <OrvRow
        icon={<Icon titleAccess={says} />}
        title={caption}
        saysAll
        detail={detail}
        pills={
          <>
            <span className={styles.tag}>{tag}</span>
            {beside && <span className={styles.beside}>{beside}</span>}
          </>
        }
        amount={typeof amount === "number" ? wholeDollars(amount) : amount}
        onTap={onTap}
        end={
          action && (
            <Button size="small" className={styles.action} onClick={act}>
              {action.label}
            </Button>
          )
        }
      />
    </div>
  );
}
