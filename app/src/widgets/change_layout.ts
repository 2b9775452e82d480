import { leaveLayers } from "orv_ui";
import { NextLayout } from "../services/next_layout.ts";

/** Leads from one layout to the other. Whatever is open is left first, and asks if something would be lost. */
export async function changeLayout(toNew: boolean): Promise<void> {
  if (await leaveLayers()) NextLayout.instance.set(toNew);
}
