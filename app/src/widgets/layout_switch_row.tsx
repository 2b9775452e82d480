import SwitchIcon from "@mui/icons-material/ScienceOutlined";
import { leaveLayers, OrvActionRow } from "orv_ui";
import { NextLayout } from "../services/next_layout.ts";

const rows = {
  toNew: {
    title: "Try the new layout",
    subtitle: "A rebuild in progress, with its own encrypted data. This device only.",
  },
  toCurrent: {
    title: "Back to the current layout",
    subtitle: "Your data in the new layout stays where it is.",
  },
};

/** Leads from one layout to the other. Whatever is open is left first, and asks if something would be lost. */
export function LayoutSwitchRow({ toNew }: { toNew: boolean }) {
  const change = async () => {
    if (await leaveLayers()) NextLayout.instance.set(toNew);
  };
  return <OrvActionRow icon={<SwitchIcon />} {...rows[toNew ? "toNew" : "toCurrent"]} onTap={change} />;
}
