import { OrvUpdater } from "orv_update";
import { ServiceWorkerChannel } from "orv_update/ui";
import { corvaneGate } from "./auth/corvane_gate.ts";

/** The app's own origin serves its updates. Some private windows have no service worker to install them. */
export const corvaneUpdater = new OrvUpdater(location.origin, {
  channel: new ServiceWorkerChannel(() => corvaneGate.isBusy),
  enabled: import.meta.env.PROD && "serviceWorker" in navigator,
});
