import { expect, test } from "vitest";
import { MemoryStorage } from "../storage/memory_storage.ts";
import { historyReach } from "./history_reach.ts";

const local = { canLoadMoreHistory: false, remote: undefined, snapshotSeq: 0 };
const synced = { ...local, remote: new MemoryStorage() };

test.each([
  [local, 0, "Beginning of history — op #1."],
  [synced, 1, "Beginning of history — op #1."],
  [{ ...synced, canLoadMoreHistory: true }, 1501, "Showing ops back to #1501."],
  [synced, 7, "Reached the earliest op on Drive (#7)."],
  [local, 7, "Earliest available op is #7."],
  [
    { ...local, snapshotSeq: 1234 },
    1235,
    "Older ops are compacted into snapshot #1234. Sign in to Google Drive to load them.",
  ],
])("%o back to %i: %s", (engine, historyOldestSeq, text) => {
  expect(historyReach({ ...engine, historyOldestSeq })).toBe(text);
});
