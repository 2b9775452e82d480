import { ValueNotifier } from "./change_notifier.ts";
import { withTabLock } from "./tab_lock.ts";

/** How often a waiting tab asks whether the one that holds the lock is awake, in milliseconds. */
const askEvery = 10_000;

/**
 * How many questions in a row have to stay unanswered. They are counted, as the clock can't tell how long the
 * device itself was asleep.
 */
const patience = 6;

/**
 * By name: the locks that tasks of this tab wait for or hold. All these tasks share the questions, because
 * hundreds of them can wait for a frozen tab.
 */
const watches = new Map<string, { tasks: number; readonly stop: () => void }>();

/** The names of the locks about which this tab gets no answers. */
const unheard = new Set<string>();

/** Whether this tab waits for a lock while the browser has frozen the tab that holds it. */
export const waitsForFrozenTab = new ValueNotifier(false);

/** Like `withTabLock`, but `waitsForFrozenTab` says if the tab that holds the lock is frozen. */
export async function withWatchedTabLock<T>(
  name: string,
  work: () => Promise<T>,
  signal?: AbortSignal,
): Promise<T> {
  const watch = watches.get(name) ?? { tasks: 0, stop: askWhetherAwake(name) };
  watches.set(name, watch);
  watch.tasks++;
  return withTabLock(name, () => answering(name, work), signal).finally(() => {
    watch.tasks--;
    if (watch.tasks > 0) return;
    watches.delete(name);
    watch.stop();
  });
}

/** Asks the tab that holds the lock until the returned function is called. */
function askWhetherAwake(name: string): () => void {
  const channel = new BroadcastChannel(name);
  let unanswered = 0;
  const count = (questions: number) => {
    unanswered = questions;
    if (questions < patience) unheard.delete(name);
    else unheard.add(name);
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

/** Runs `work`, and meanwhile answers all tabs, including this one. A frozen tab can't. */
async function answering<T>(name: string, work: () => Promise<T>): Promise<T> {
  const channel = new BroadcastChannel(name);
  channel.onmessage = ({ data }) => data === "awake?" && channel.postMessage("awake");
  channel.postMessage("awake");
  return work().finally(() => channel.close());
}
