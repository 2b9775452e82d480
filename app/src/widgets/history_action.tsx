import HistoryIcon from "@mui/icons-material/History";
import { OrvEditHistoryScreen } from "orv_db/ui";
import { OrvIconButton, type OrvMoreItem } from "orv_ui";
import { useListened } from "platform/react";
import { CorvaneStore } from "../services/corvane_store.ts";

/** In the bar of an editor: what has been changed in the record at `route`, which a new one doesn't have yet. */
export function HistoryAction({ route }: { route: string | undefined }) {
  return <OrvIconButton {...useHistoryItem(route)} />;
}

/** The edit history of the record at `route`, among the items of an `OrvMoreMenu`. */
export function useHistoryItem(route: string | undefined): OrvMoreItem {
  const engine = useListened(CorvaneStore.instance, (store) => store.engine);
  const label = route ? "Edit history" : "Edit history (available after saving)";
  const show = engine && route ? () => OrvEditHistoryScreen.show(engine, route) : undefined;
  return { icon: <HistoryIcon />, label, onTap: show };
}
