import CloseIcon from "@mui/icons-material/Close";
import { factsLine, OrvIconButton, OrvTile, type OrvTone, useAction } from "orv_ui";
import { memo, type ReactNode } from "react";
import type { DismissalKey } from "../../../models/index.ts";
import type { MonarchTxn } from "../../../monarch/index.ts";
import { MonarchBadge } from "../../../widgets/monarch/monarch_badge.tsx";
import { showMonarchTransaction } from "../../../widgets/monarch/transactions/transaction_sheet.tsx";
import { dismissItem } from "./dismiss_item.ts";
import styles from "./home_tile.module.css";

interface Props {
  /** Of the item; by it a dismissal is remembered. */
  itemKey: DismissalKey;
  icon: ReactNode;
  tone: OrvTone;
  title: string;
  level?: 2 | 3;
  /** What it is about or brings, at the end of the title's line: "$120". */
  amount?: string | undefined;
  /** Facts on one line; those that are missing are left out. */
  facts: readonly (string | false | undefined)[];
  /** The transaction that the tile stands for; a tap shows it. */
  txn?: MonarchTxn;
  /** What Corvane thinks it is. */
  guess?: string | false | undefined;
  onTap?: () => void;
  actions?: ReactNode;
  children?: ReactNode;
}

/** One thing to act on. It can be dismissed, and brought back. */
export function HomeTile(props: Props) {
  const { itemKey, icon, tone, title, amount, facts, txn, guess, actions, children } = props;
  const onTap = props.onTap ?? (txn && (() => showMonarchTransaction(txn)));
  return (
    <OrvTile
      icon={icon}
      tone={tone}
      title={title}
      level={props.level ?? 3}
      pills={amount !== undefined && <b className={styles.amount}>{amount}</b>}
      end={<DismissButton itemKey={itemKey} title={title} />}
      onTap={onTap}
      actions={actions}
    >
      <p className={styles.facts}>
        {txn && <MonarchBadge size={13} label="From Monarch" />}
        {factsLine(facts.filter(Boolean).join(" · "))}
      </p>
      {guess && <p className={styles.guess}>{guess}</p>}
      {children}
    </OrvTile>
  );
}

const DismissButton = memo(function DismissButton({ itemKey, title }: Pick<Props, "itemKey" | "title">) {
  const [dismiss] = useAction("Could not dismiss", () => dismissItem(itemKey, title));
  return <OrvIconButton icon={<CloseIcon />} label="Dismiss" onTap={dismiss} />;
});
