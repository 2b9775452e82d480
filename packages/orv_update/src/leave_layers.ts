import { layers } from "orv_ui";

/** Closes everything that lies over the app, as Back would. False when something is not to be left. */
export async function leaveLayers(): Promise<boolean> {
  while (layers.count > 0) {
    if (layers.leaveTop()) continue;
    const top = layers.open.at(-1);
    if (top?.kind !== "question" || (await top.answer) !== true) return false;
  }
  return true;
}
