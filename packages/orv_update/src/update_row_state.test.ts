import { expect, test } from "vitest";
import { type UpdateRowInput, updateRowState } from "./update_row_state.ts";

const MB = 1_048_576;
const downloading = { phase: "downloading", version: "2.1" } as const;

test.each<[UpdateRowInput, string]>([
  [downloading, "Downloading version 2.1…"],
  [{ ...downloading, progress: { done: 0, total: 20 * MB } }, "Downloading version 2.1…"],
  [{ ...downloading, progress: { done: MB / 2 } }, "Downloading version 2.1 — 0.5 MB"],
  [{ ...downloading, progress: { done: 5 * MB, total: 20 * MB } }, "Downloading version 2.1 — 5.0 of 20 MB"],
  [{ phase: "ready" }, "Tap to install the update now — the app will close"],
  [{ phase: "idle", checking: true, lastResult: "upToDate" }, "Checking…"],
  [{ phase: "idle", lastResult: "upToDate", installFailed: true }, "You have the newest version"],
  [
    { phase: "idle", lastResult: "failed", installFailed: true },
    "The install did not finish — tap to try again",
  ],
  [{ phase: "idle", lastResult: "failed" }, "Could not check — tap to try again"],
  [{ phase: "idle", lastResult: "updating" }, "Download and install the newest version"],
])("%j reads %s", (input, subtitle) => {
  expect(updateRowState(input).subtitle).toBe(subtitle);
});
