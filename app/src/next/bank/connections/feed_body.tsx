import { useListened } from "platform/react";
import { useHostSettings } from "../../../widgets/host_settings.ts";
import { SimpleFin } from "../feed/simple_fin.ts";
import { missingForFeed } from "./connection_summary.ts";
import { FeedActions } from "./feed_actions.tsx";
import { Institutions } from "./institutions.tsx";
import { SetupTokenForm } from "./setup_token_form.tsx";

/** What has been linked, or the way to link it. */
export function FeedBody() {
  const isLinked = useListened(SimpleFin.instance, ({ linked }) => linked);
  const host = useHostSettings();
  const isKnown = useListened(SimpleFin.instance, ({ known }) => known);
  if (!isLinked)
    return isKnown && host?.bridgeUrl && !missingForFeed(host) ? (
      <SetupTokenForm bridgeUrl={host.bridgeUrl} />
    ) : null;
  return (
    <>
      <Institutions />
      <FeedActions />
    </>
  );
}
