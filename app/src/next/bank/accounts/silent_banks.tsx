import SilentIcon from "@mui/icons-material/HistoryToggleOffRounded";
import { useListened } from "platform/react";
import { NextStore } from "../../store/next_store.ts";
import { SimpleFin } from "../feed/simple_fin.ts";
import { FeedRow } from "./feed_row.tsx";

/** Says how old the balances are, once there has been no news of the banks, or of one of them. */
export function SilentBanks() {
  const feed = SimpleFin.instance;
  const silence = useListened(NextStore.instance, () => feed.silence);
  const isCatchingUp = useListened(feed, ({ isCatchingUp }) => isCatchingUp);
  const banks = useListened(NextStore.instance, () => feed.silentBanks.join("\n"));
  if (!silence && !banks) return null;
  return (silence ?? banks)
    .split("\n")
    .map((title) => (
      <FeedRow
        key={title}
        icon={<SilentIcon />}
        title={title}
        subtitle={`The balances ${silence ? "here" : "of its accounts"} are from then.${isCatchingUp ? "" : " See why."}`}
      />
    ));
}
