import ExpandIcon from "@mui/icons-material/ExpandMore";
import GlobeIcon from "@mui/icons-material/PublicRounded";
import type { CSSProperties, ReactElement, ReactNode } from "react";
import { CardHolder, CardNetwork, type CreditCard, Formats } from "../models/index.ts";
import styles from "./pills.module.css";

export const PillTone = {
  neutral: "var(--orv-muted)",
  accent: "var(--orv-accent-light)",
  success: "var(--orv-success)",
  info: "var(--orv-info)",
  warning: "var(--orv-warning)",
  danger: "var(--orv-danger)",
  muted: "var(--orv-faint)",
} as const;
export type PillTone = keyof typeof PillTone;

interface PillProps {
  label: string;
  icon?: ReactNode;
  tone?: PillTone;
  /** Makes the pill a button. */
  onTap?: (() => void) | undefined;
  /** What a screen reader says of the button, in place of the label. */
  spokenLabel?: string;
}

/** A fact about a record in a word or two. */
export function CorvanePill({ label, icon, tone = "neutral", onTap, spokenLabel }: PillProps) {
  const style = { "--tone": PillTone[tone] } as CSSProperties;
  if (!onTap) {
    return (
      <span className={styles.pill} style={style}>
        {icon}
        {label}
      </span>
    );
  }
  return (
    <button type="button" className={styles.pill} style={style} aria-label={spokenLabel} onClick={onTap}>
      {icon}
      {label}
      <ExpandIcon className={styles.more} />
    </button>
  );
}

interface CardPillOptions {
  /** Leaves out the fee on foreign transactions. */
  compact?: boolean;
  onTapFxFee?: () => void;
}

/** What kind of card it is. */
export function cardPills(card: CreditCard, { compact, onTapFxFee }: CardPillOptions = {}): ReactElement[] {
  const pills = [<CorvanePill key="network" label={CardNetwork[card.network].label} />];
  if (card.holder !== "personal") {
    const tone = card.corporate ? "warning" : "info";
    pills.unshift(<CorvanePill key="holder" label={CardHolder[card.holder].label} tone={tone} />);
  }
  if (!compact) pills.push(<CorvanePill key="fee" {...fxFee(card)} onTap={onTapFxFee} />);
  if (card.closedAt) pills.push(<CorvanePill key="closed" label="Closed" tone="danger" />);
  return pills;
}

function fxFee({ foreignTxnFee, hasNoFxFee }: CreditCard): PillProps {
  if (foreignTxnFee === undefined) {
    return {
      label: "N/A FX fee",
      tone: "muted",
      spokenLabel: "Foreign transaction fee, not recorded. Set it",
    };
  }
  if (hasNoFxFee) {
    return {
      label: "No FX fee",
      icon: <GlobeIcon />,
      tone: "success",
      spokenLabel: "No foreign transaction fee. Change it",
    };
  }
  const fee = Formats.percent(foreignTxnFee);
  return { label: `${fee} FX`, spokenLabel: `Foreign transaction fee ${fee}. Change it` };
}
