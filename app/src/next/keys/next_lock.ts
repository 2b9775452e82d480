/**
 * What the second layout can show. Without a key it is "needsSetup" when there is none to fetch,
 * "waitingForDrive" while that can't be told, and "locked" when another device or an earlier day has made one.
 */
export type NextLock = "opening" | "needsSetup" | "waitingForDrive" | "locked" | "ready" | "failed";
