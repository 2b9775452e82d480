import { useListened } from "platform/react";
import { SimpleFin } from "../feed/simple_fin.ts";
import { Institutions } from "./institutions.tsx";
import { SetupTokenForm } from "./setup_token_form.tsx";
import { useBridgeToLink } from "./use_bridge_to_link.ts";

/** What has been linked, or the way to link it. */
export function FeedBody() {
  const isLinked = useListened(SimpleFin.instance, ({ linked }) => linked);
  const bridgeUrl = useBridgeToLink();
  if (isLinked) return <Institutions />;
  return bridgeUrl && <SetupTokenForm bridgeUrl={bridgeUrl} />;
}
