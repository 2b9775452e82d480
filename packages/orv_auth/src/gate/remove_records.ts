import { leaveLayers, showSnack } from "orv_ui";
import { atMost } from "./in_time.ts";
import type { OpenStore } from "./open_store.ts";
import { confirmUnsent } from "./unsent_question.ts";

/**
 * The only place where records are removed from a device: those that are in Drive, and those that the user
 * gives up. False when nothing was removed, because the user stays, or has signed out in another tab.
 */
export async function removeRecords(store: OpenStore): Promise<boolean> {
  const { engine } = store;
  for (;;) {
    await engine.catchUp();
    if (navigator.onLine) {
      if (engine.unsyncedCount > 0) showSnack("Sending your last edits to Drive…");
      // A bad line must not hold the user up; what is on its way goes on.
      await atMost(10_000, sendEverything(store));
    }
    const { unsynced, pendingCount, blobs } = engine;
    if (unsynced.size > 0 && !(await confirmUnsent(pendingCount, blobs.pendingCount))) return false;
    if (!(await leaveLayers()) || engine.end) return false;
    if (await engine.removeFromDevice(unsynced)) return true;
    // Another tab has just written something that nobody was asked about.
  }
}

async function sendEverything(store: OpenStore): Promise<void> {
  await store.tryToConnect();
  await store.engine.pollNow(); // finds out whether what was sent is still there
  await store.engine.flush();
}
