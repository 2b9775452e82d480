import SilentIcon from "@mui/icons-material/HistoryToggleOffRounded";
import { useListened } from "platform/react";
import { NextStore } from "../../store/next_store.ts";
import { SimpleFin } from "../feed/simple_fin.ts";
import { FeedRow } from "./feed_row.tsx";

/** Says how old the balances are, once there has been no news of the banks for some days. */
export function SilentBanks() {
  const silence = useListened(NextStore.instance, () => SimpleFin.instance.silence);
  const isCatchingUp = useListened(SimpleFin.instance, (feed) => feed.isCatchingUp);
  if (!silence) return null;
  return (
    <FeedRow
      icon={<SilentIcon />}
      title={silence}
      subtitle={`The balances here are from then.${isCatchingUp ? "" : " See why."}`}
    />
  );
}
