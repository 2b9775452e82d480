import LinearProgress from "@mui/material/LinearProgress";
import { showSnack } from "orv_ui";
import { useListened } from "platform/react";
import { useEffect } from "react";
import { MonarchService } from "../../monarch/index.ts";
import { CorvaneStore } from "../../services/corvane_store.ts";
import { TabPage } from "../../widgets/tab_page.tsx";
import { ConnectTile, connectKey } from "./connect_tile.tsx";
import { HomeList } from "./home_list.tsx";
import styles from "./home_screen.module.css";

const monarch = MonarchService.instance;

/** The tab of what to act on today, and what that brings. */
export function HomeScreen() {
  const phase = useListened(monarch, ({ phase }) => phase);
  const isSyncing = useListened(monarch.status, ({ syncing }) => syncing);
  // Runs each time the tab is shown.
  useEffect(() => {
    void monarch.syncIfStale();
  }, []);
  return (
    <TabPage title="Home" onRefresh={phase === "ready" ? refresh : undefined}>
      {(isSyncing || phase === "starting") && (
        <LinearProgress className={styles.progress} aria-label="Fetching bank data" />
      )}
      {/* What the bank data says of a credit changes what is left of it: nothing is shown that would jump at once. */}
      {phase !== "starting" && (
        <div className={styles.column}>
          {phase === "signedOut" && <Invitation />}
          <HomeList />
        </div>
      )}
    </TabPage>
  );
}

async function refresh(): Promise<void> {
  await monarch.sync();
  const { error } = monarch.status;
  if (error) showSnack(error);
}

/** To connect Monarch; once it was connected, only a later dismissal counts. */
function Invitation() {
  const lastSync = useListened(monarch, ({ notes }) => notes.lastSync);
  const dismissal = useListened(CorvaneStore.instance, ({ dismissals }) => dismissals.get(connectKey));
  const isDismissed =
    dismissal && (!lastSync || Temporal.PlainDateTime.compare(dismissal.dismissedAt, lastSync) > 0);
  return isDismissed ? null : <ConnectTile lastSync={lastSync} />;
}
