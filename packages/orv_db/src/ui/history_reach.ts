import type { DbEngine } from "../db_engine.ts";

type Reach = Pick<DbEngine, "historyOldestSeq" | "canLoadMoreHistory" | "remote" | "snapshotSeq">;

/** How far back the history goes, and why it ends there. */
export function historyReach(engine: Reach): string {
  const { historyOldestSeq: oldest, canLoadMoreHistory, remote, snapshotSeq } = engine;
  if (oldest <= 1) return "Beginning of history — op #1.";
  if (canLoadMoreHistory) return `Showing ops back to #${oldest}.`;
  if (remote) return `Reached the earliest op on Drive (#${oldest}).`;
  if (snapshotSeq < 1) return `Earliest available op is #${oldest}.`;
  return `Older ops are compacted into snapshot #${snapshotSeq}. Sign in to Google Drive to load them.`;
}
