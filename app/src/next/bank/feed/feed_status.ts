import { asObject, asText } from "../../../models/index.ts";
import { unreadable } from "./feed_service.ts";
import { asTimeOfMilliseconds } from "./merge/feed_values.ts";

type Time = Temporal.PlainDateTime;

/** What the service tells of the user's link to the Bridge. */
export interface FeedStatus {
  readonly linked: boolean;
  readonly linkedAt?: Time | undefined;
  readonly lastFetch?: Time | undefined;
  /** From when on there are transactions. */
  readonly historyFrom?: Time | undefined;
  /** Whether there will be none from before that. */
  readonly historyDone: boolean;
  /** What keeps it from reading a bank, in the Bridge's own words. */
  readonly problem?: string | undefined;
}

export const unlinked: FeedStatus = { linked: false, historyDone: false };

/** Fails for what doesn't tell how the link stands, such as somebody else's error: that doesn't mean that there is none. */
export function readStatus(json: unknown): FeedStatus {
  const status = asObject(json);
  if (!("linked" in status)) throw unreadable();
  return {
    linked: status.linked === true,
    linkedAt: asTimeOfMilliseconds(status.linkedAt),
    lastFetch: asTimeOfMilliseconds(status.lastFetch),
    historyFrom: asTimeOfMilliseconds(status.historyFrom),
    historyDone: status.historyDone === true,
    problem: asText(status.problem)?.trim() || undefined,
  };
}
