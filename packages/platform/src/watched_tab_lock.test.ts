import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { withTabLock } from "./tab_lock.ts";
import { waitsForFrozenTab, withWatchedTabLock } from "./watched_tab_lock.ts";

let name: string;

beforeEach(() => {
  name = crypto.randomUUID();
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
});
afterEach(() => {
  vi.useRealTimers();
});

/** Work that lasts until `end` is called. */
function longWork() {
  let end = () => {};
  const done = new Promise<void>((resolve) => {
    end = resolve;
  });
  return { work: vi.fn(() => done), end };
}

test("after a minute, a tab knows that it waits for a frozen one, until an awake one has the lock", async () => {
  const [frozen, awake] = [longWork(), longWork()];
  const working = withTabLock(name, frozen.work); // answers nobody
  const next = withWatchedTabLock(name, awake.work);
  const last = withWatchedTabLock(name, async () => {});
  vi.advanceTimersByTime(59_000);
  expect(waitsForFrozenTab.value).toBe(false);
  vi.advanceTimersByTime(1_000);
  expect(waitsForFrozenTab.value).toBe(true);
  frozen.end();
  await vi.waitFor(() => expect(waitsForFrozenTab.value).toBe(false), 60_000);
  expect(awake.work).toHaveBeenCalled();
  awake.end();
  await Promise.all([working, next, last]);
});

test("however long an awake tab works, those that wait don't take it for frozen", async () => {
  const shown = vi.fn();
  const stop = waitsForFrozenTab.listen(shown);
  const syncing = longWork();
  const working = withWatchedTabLock(name, syncing.work);
  const waiting = withWatchedTabLock(name, async () => {});
  const tabs = new BroadcastChannel(name);
  const answer = () =>
    new Promise<void>((resolve) => {
      tabs.onmessage = ({ data }) => data === "awake" && resolve();
    });
  await answer(); // the first tab has begun
  for (let i = 0; i < 20; i++) {
    const answered = answer();
    vi.advanceTimersByTime(10_000);
    await answered;
  }
  syncing.end();
  await Promise.all([working, waiting]);
  expect(shown).not.toHaveBeenCalled();
  tabs.close();
  stop();
});

test("however many tasks of a tab wait for a lock, the tab asks only once at a time", async () => {
  const frozen = longWork();
  const working = withTabLock(name, frozen.work);
  const waiting = [1, 2, 3].map(() => withWatchedTabLock(name, async () => {}));
  const sent = vi.spyOn(BroadcastChannel.prototype, "postMessage");
  vi.advanceTimersByTime(10_000);
  expect(sent.mock.calls).toEqual([["awake?"]]);
  sent.mockRestore();
  frozen.end();
  await Promise.all([working, ...waiting]);
});
