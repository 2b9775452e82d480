import { preferences } from "platform";
import { useListened } from "platform/react";
import { type FinanceEvent, FinanceStore } from "../../../monarch/index.ts";

/** What happened in the user's life, as this device knows it; also what another tab has just written down. */
export const useFinanceEvents = (): readonly FinanceEvent[] =>
  useListened(preferences, FinanceStore.readEvents);
