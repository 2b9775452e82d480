import { ValueNotifier } from "./change_notifier.ts";

/**
 * Whether the app can be seen ("resumed"), cannot ("hidden"), or is being stopped ("paused"): frozen
 * in the background, or closed. Nothing may run after "paused", and a phone may skip it: what has to
 * be saved is saved on "hidden".
 */
export type LifecycleState = "resumed" | "hidden" | "paused";

/** The state of this tab. Outside a browser it is "resumed" until a test says otherwise. */
export const lifecycle = new ValueNotifier<LifecycleState>("resumed");

function look(): void {
  lifecycle.value = document.visibilityState === "visible" ? "resumed" : "hidden";
}

function pause(): void {
  lifecycle.value = "paused";
}

if (globalThis.document) {
  look();
  document.addEventListener("visibilitychange", () => lifecycle.value !== "paused" && look());
  document.addEventListener("freeze", pause);
  document.addEventListener("resume", look);
  addEventListener("pagehide", pause);
  addEventListener("pageshow", look);
}
