import { OrvEditHistoryScreen } from "orv_db/ui";
import { OrvHistoryAction } from "orv_ui";
import { useListened } from "platform/react";
import { CorvaneStore } from "../services/corvane_store.ts";

/** In the bar of an editor: what has been changed in the record at `route`, which a new one doesn't have yet. */
export function HistoryAction({ route }: { route: string | undefined }) {
  const engine = useListened(CorvaneStore.instance, (store) => store.engine);
  const show = engine && route ? () => OrvEditHistoryScreen.show(engine, route) : undefined;
  return <OrvHistoryAction isNew={!route} onTap={show} />;
}
