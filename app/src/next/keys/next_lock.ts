/**
 * What the second layout can show. It is "fetching" while a device that has just got the key lacks what is in Drive.
 * Without a key it is "needsSetup" when there is none to fetch, "waitingForDrive" while that can't be told, and
 * "locked" when another device or an earlier day has made one.
 */
export type NextLock =
  "opening" | "needsSetup" | "waitingForDrive" | "locked" | "fetching" | "ready" | "failed";
