import { OrvRow } from "orv_ui";
import type { AccountGroup } from "../../../models/index.ts";
import { NextStore } from "../../store/next_store.ts";
import { openEvent, openPoint } from "../../timeline/open_event.tsx";
import { moneyIn } from "../feed/money_in.ts";
import { LinkMark } from "../links/link_mark.tsx";
import { linksOf } from "../links/link_status.ts";
import styles from "./account_row.module.css";
import { AccountSymbol } from "./account_symbol.tsx";
import type { GroupItem } from "./group_items.ts";

export function AccountRow({ item, group }: { item: GroupItem; group: AccountGroup }) {
  const { event, title, subtitle, cents, currency, hasEnded } = item;
  const open = () =>
    event.kind === "acquired" ? openPoint(event, NextStore.instance.timeline) : openEvent(event);
  return (
    <OrvRow
      icon={<AccountSymbol group={group} event={event} />}
      title={title}
      detail={subtitle}
      amount={cents !== undefined && moneyIn(cents, currency)}
      ended={hasEnded}
      onTap={open}
      end={
        <span className={styles.marks}>
          {linksOf(event).map((status) => (
            <LinkMark key={status.via} status={status} />
          ))}
        </span>
      }
    />
  );
}
