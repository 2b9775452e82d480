import { getEventListeners } from "node:events";
import { expect, test, vi } from "vitest";
import { withTabLock } from "./tab_lock.ts";

test("where there are no locks, whoever gives up waits no longer, and the next still waits for its turn", async () => {
  const name = crypto.randomUUID();
  const giveUp = new AbortController();
  const steps: string[] = [];
  const unwanted = vi.fn();
  let next: Promise<unknown> | undefined;
  await withTabLock(name, async () => {
    const waiting = withTabLock(name, unwanted, giveUp.signal);
    next = withTabLock(name, async () => steps.push("next"));
    giveUp.abort(new Error("enough"));
    await expect(waiting).rejects.toThrow("enough");
    steps.push("first");
  });
  await next;
  expect(steps).toEqual(["first", "next"]);
  expect(unwanted).not.toHaveBeenCalled();
});

test("where there are no locks, who had a turn listens no longer for the end of the day", async () => {
  const { signal } = new AbortController();
  await withTabLock(crypto.randomUUID(), async () => {}, signal);
  expect(getEventListeners(signal, "abort")).toEqual([]);
});
