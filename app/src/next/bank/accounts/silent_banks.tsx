import SilentIcon from "@mui/icons-material/HistoryToggleOffRounded";
import { OrvActionList, OrvActionRow } from "orv_ui";
import { useListened } from "platform/react";
import { NextStore } from "../../store/next_store.ts";
import { showConnection } from "../connections/connection_sheet.tsx";
import { bankFeed } from "../connections/connections.tsx";
import { SimpleFin } from "../feed/simple_fin.ts";
import styles from "./waiting_accounts.module.css";

/** Says how old the balances are, once there has been no news of the banks for some days. */
export function SilentBanks() {
  const silence = useListened(NextStore.instance, () => SimpleFin.instance.silence);
  const isCatchingUp = useListened(SimpleFin.instance, (feed) => feed.isCatchingUp);
  if (!silence) return null;
  return (
    <div className={styles.waiting}>
      <OrvActionList>
        <OrvActionRow
          icon={<SilentIcon />}
          title={silence}
          subtitle={`The balances here are from then.${isCatchingUp ? "" : " See why."}`}
          chevron
          onTap={() => showConnection(bankFeed)}
        />
      </OrvActionList>
    </div>
  );
}
