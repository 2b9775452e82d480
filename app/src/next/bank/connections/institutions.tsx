import AddIcon from "@mui/icons-material/AddRounded";
import OnTimelineIcon from "@mui/icons-material/CheckRounded";
import { OrvActionList, OrvIconButton, OrvRow } from "orv_ui";
import { groupBy, plural, rising, sorted } from "platform";
import { useListened } from "platform/react";
import { useState } from "react";
import { NextStore } from "../../store/next_store.ts";
import { feedConnection } from "../../timeline/sheet/connection_choice.ts";
import { showEventSheet } from "../../timeline/sheet/edit_event.tsx";
import { labelWithin } from "../feed/account_label.ts";
import type { FeedAccount } from "../feed/feed_account.ts";
import { moneyIn } from "../feed/money_in.ts";
import { SimpleFin } from "../feed/simple_fin.ts";
import { InstitutionDot } from "../links/health_dot.tsx";
import styles from "./institutions.module.css";

/** The banks that the feed reads, each with its accounts. */
export function Institutions() {
  const accounts = useListened(NextStore.instance, ({ fedAccounts }) => fedAccounts);
  const byOrg = sorted(
    groupBy(accounts, ({ org }) => org),
    rising(([org]) => org.toLowerCase()),
  );
  if (byOrg.length === 0) return null;
  return (
    <OrvActionList>
      {byOrg.map(([org, accounts]) => (
        <Institution key={org} org={org} accounts={accounts} />
      ))}
    </OrvActionList>
  );
}

function Institution({ org, accounts }: { org: string; accounts: readonly FeedAccount[] }) {
  const problem = useListened(SimpleFin.instance, (feed) => feed.problemFor(org));
  const onTimeline = useListened(NextStore.instance, ({ timeline }) => timeline.fed);
  const waiting = accounts.filter(({ id }) => !onTimeline.has(id)).length;
  const [isOpen, setOpen] = useState(waiting > 0);
  const count = plural(accounts.length, "account");
  const missing = waiting < accounts.length ? `${waiting} not` : waiting > 1 ? "none" : "not";
  return (
    <>
      <OrvRow
        icon={<InstitutionDot problem={problem} />}
        title={org || "Bank"}
        detail={
          <span className={styles.state}>
            {problem ?? (waiting > 0 ? `${count}, ${missing} on the timeline` : count)}
          </span>
        }
        onTap={() => setOpen(!isOpen)}
        isOpen={isOpen}
      />
      {isOpen && (
        <ul className={styles.accounts}>
          {accounts.map((account) => (
            <li key={account.id}>
              <span>{labelWithin(account, accounts)}</span>
              {account.balanceCents !== undefined && (
                <small>{moneyIn(account.balanceCents, account.currency)}</small>
              )}
              {onTimeline.has(account.id) ? (
                <OnTimelineIcon titleAccess="On the timeline" />
              ) : (
                <OrvIconButton
                  icon={<AddIcon />}
                  label={`Add ${account.name} to the timeline`}
                  onTap={() => showEventSheet("openedAccount", { connection: feedConnection(account.id) })}
                />
              )}
            </li>
          ))}
        </ul>
      )}
    </>
  );
}
