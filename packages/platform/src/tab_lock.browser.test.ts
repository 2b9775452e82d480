import { afterEach, expect, test, vi } from "vitest";
import { holdTabLock, withTabLock } from "./tab_lock.ts";

afterEach(() => {
  vi.restoreAllMocks();
});

test("one holder gets the lock, the next hears that it is taken", async () => {
  const name = crypto.randomUUID();
  expect(await holdTabLock(name)).toBe("held");
  expect(await holdTabLock(name)).toBe("taken");
});

test("a browser that refuses locks is told apart from a taken one", async () => {
  vi.spyOn(navigator.locks, "request").mockRejectedValue(new DOMException("no", "SecurityError"));
  expect(await holdTabLock(crypto.randomUUID())).toBe("unsupported");
});

test("work under a lock runs one after the other, and a failure lets the next one in", async () => {
  const name = crypto.randomUUID();
  const steps: string[] = [];
  const work = (step: string) => async () => {
    steps.push(`${step} begins`);
    await new Promise((resolve) => setTimeout(resolve, 5));
    steps.push(`${step} ends`);
    if (step === "a") throw new Error("broken");
  };
  const first = withTabLock(name, work("a"));
  const second = withTabLock(name, work("b"));
  await expect(first).rejects.toThrow("broken");
  await second;
  expect(steps).toEqual(["a begins", "a ends", "b begins", "b ends"]);
});

test("whoever has given up waiting does no work", async () => {
  const name = crypto.randomUUID();
  const giveUp = new AbortController();
  const work = vi.fn(async () => {});
  await withTabLock(name, async () => {
    const waiting = withTabLock(name, work, giveUp.signal);
    giveUp.abort(new Error("enough"));
    await expect(waiting).rejects.toThrow("enough");
  });
  await withTabLock(name, async () => {});
  expect(work).not.toHaveBeenCalled();
});
