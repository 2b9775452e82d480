import { memoReads } from "platform";
import type { MonarchService } from "../monarch/index.ts";

/**
 * What the bank data says; none while there is none to see. It stays the same object until something of the data that
 * it has read changes.
 */
export function ofBank<T>(read: (monarch: MonarchService) => T): (monarch: MonarchService) => T | undefined {
  const known = memoReads(read);
  return (monarch) => (monarch.phase === "ready" && monarch.accounts.length > 0 ? known(monarch) : undefined);
}
