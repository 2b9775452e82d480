import WaitingIcon from "@mui/icons-material/PlaylistAddRounded";
import { OrvActionList, OrvActionRow } from "orv_ui";
import { plural } from "platform";
import { showConnection } from "../connections/connection_sheet.tsx";
import { bankFeed } from "../connections/connections.tsx";
import styles from "./waiting_accounts.module.css";

/** Says that the bank feed has accounts that aren't on the timeline, and leads to them. */
export function WaitingAccounts({ count }: { count: number }) {
  if (count === 0) return null;
  return (
    <div className={styles.waiting}>
      <OrvActionList>
        <OrvActionRow
          icon={<WaitingIcon />}
          title={`${plural(count, "account")} from your banks ${count === 1 ? "waits" : "wait"}`}
          subtitle="Add those that you want here to the timeline."
          chevron
          onTap={() => showConnection(bankFeed)}
        />
      </OrvActionList>
    </div>
  );
}
