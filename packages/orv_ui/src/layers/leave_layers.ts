import { depth } from "./layer_history.ts";
import { layers } from "./layers.ts";

/**
 * Closes everything that lies over the app, as Back would. False when something is not to be left. Afterwards the
 * browser's history is at rest: a step that is under way would call off a reload.
 */
export async function leaveLayers(): Promise<boolean> {
  while (layers.count > 0) {
    if (layers.leaveTop()) continue;
    const top = layers.open.at(-1);
    if (top?.kind !== "question" || (await top.answer) !== true) return false;
  }
  while (depth() > 0) await new Promise((done) => addEventListener("popstate", done, { once: true }));
  return true;
}
