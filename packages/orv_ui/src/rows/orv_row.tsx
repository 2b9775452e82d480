import MoreIcon from "@mui/icons-material/ExpandMore";
import { type CSSProperties, type ReactNode, useId } from "react";
import { withQuietUnit } from "../figures/with_quiet_unit.tsx";
import { tapBeside } from "../layout/tap_beside.ts";
import { OrvTone } from "../theme/orv_tone.ts";
import { factsLine } from "./facts_line.tsx";
import styles from "./orv_row.module.css";

export interface OrvRowProps {
  /** An icon, a logo or a tick box. */
  icon?: ReactNode;
  /** Of the icon: "warning" where something wants to be looked at. */
  tone?: OrvTone | undefined;
  title: ReactNode;
  /** The title is a sentence and shown whole, however long it is. */
  saysAll?: boolean;
  /** A line below the title. */
  detail?: ReactNode;
  /** Beside the title, or below it where they don't fit. */
  pills?: ReactNode;
  /** At the end: "$10.49/mo". */
  amount?: ReactNode;
  /** A line below the amount. */
  amountNote?: ReactNode;
  /** The record is over, such as a canceled subscription: dimmed and struck through. */
  ended?: boolean;
  /** A tap anywhere but on the row's other buttons. */
  onTap?: (() => void) | undefined;
  /** Another button or a tick box, after the amount. */
  end?: ReactNode;
  /** Whether more is shown below it, where a tap unfolds that. */
  isOpen?: boolean;
  /** Below all of it, such as a bar or a line of buttons. */
  children?: ReactNode;
}

/** A record on a line, mostly with an amount of money. For what only does something there is `OrvActionRow`. */
export function OrvRow(props: OrvRowProps) {
  const { icon, tone, title, saysAll, detail, pills, amount, amountNote, ended, onTap, end, children } =
    props;
  const { isOpen } = props;
  const id = useId();
  const [detailId, amountId] = [`${id}detail`, `${id}amount`];
  return (
    // biome-ignore lint/a11y: the whole row is only a larger target for the button in it
    <div
      className={styles.row}
      data-taps={onTap && true}
      data-ended={ended || undefined}
      data-says-all={saysAll || undefined}
      onClick={tapBeside(onTap)}
    >
      {icon && (
        <span className={styles.icon} style={tone && ({ "--tone": OrvTone[tone] } as CSSProperties)}>
          {icon}
        </span>
      )}
      <div className={styles.main}>
        <div className={styles.texts}>
          <div className={styles.head}>
            {onTap ? (
              <button
                type="button"
                className={styles.title}
                aria-describedby={`${amountId} ${detailId}`}
                aria-expanded={isOpen}
                onClick={onTap}
              >
                {title}
              </button>
            ) : (
              <span className={styles.title}>{title}</span>
            )}
            {pills}
          </div>
          {detail && (
            <div id={detailId} className={styles.detail}>
              {typeof detail === "string" ? factsLine(detail) : detail}
            </div>
          )}
        </div>
        {amount && (
          <div id={amountId} className={styles.amount}>
            <b>{typeof amount === "string" ? withQuietUnit(amount) : amount}</b>
            {amountNote && <div className={styles.detail}>{amountNote}</div>}
          </div>
        )}
        {children && <div className={styles.more}>{children}</div>}
      </div>
      {end && <div className={styles.end}>{end}</div>}
      {isOpen !== undefined && <MoreIcon className={styles.arrow} data-open={isOpen || undefined} />}
    </div>
  );
}
