import { ValueNotifier } from "./change_notifier.ts";
import { withTabLock } from "./tab_lock.ts";

/** How often a waiting tab asks whether the one that holds the lock is awake, in milliseconds. */
const askEvery = 10_000;

/**
 * How many questions in a row have to stay unanswered. They are counted, as the clock can't tell how long the
 * device itself was asleep.
 */
const patience = 6;

/** One channel for each task of this tab that waits and gets no answers. */
const unheard = new Set<BroadcastChannel>();

/** Whether this tab waits for a lock while the browser has frozen the tab that holds it. */
export const waitsForFrozenTab = new ValueNotifier(false);

/** Like `withTabLock`, but `waitsForFrozenTab` says if the tab that holds the lock is frozen. */
export async function withWatchedTabLock<T>(
  name: string,
  work: () => Promise<T>,
  signal?: AbortSignal,
): Promise<T> {
  const stopAsking = askWhetherAwake(name);
  const begin = () => {
    stopAsking();
    return answering(name, work);
  };
  return withTabLock(name, begin, signal).finally(stopAsking);
}

/** Asks the tab that holds the lock until the returned function is called. */
function askWhetherAwake(name: string): () => void {
  const channel = new BroadcastChannel(name);
  let unanswered = 0;
  const count = (questions: number) => {
    unanswered = questions;
    if (questions < patience) unheard.delete(channel);
    else unheard.add(channel);
    waitsForFrozenTab.value = unheard.size > 0;
  };
  channel.onmessage = ({ data }) => data === "awake" && count(0);
  const asking = setInterval(() => {
    count(unanswered + 1);
    channel.postMessage("awake?");
  }, askEvery);
  return () => {
    clearInterval(asking);
    channel.close();
    count(0);
  };
}

/** Runs `work`, and meanwhile answers those that wait. A frozen tab can't. */
async function answering<T>(name: string, work: () => Promise<T>): Promise<T> {
  const channel = new BroadcastChannel(name);
  channel.onmessage = ({ data }) => data === "awake?" && channel.postMessage("awake");
  channel.postMessage("awake");
  return work().finally(() => channel.close());
}
