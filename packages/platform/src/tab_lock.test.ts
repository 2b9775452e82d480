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
