import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { exampleCard, exampleSubscription } from "../../models/testing/examples.ts";
import { CorvaneStore } from "../corvane_store.ts";
import { openStore } from "../testing/open_store.ts";

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test("without an engine everything is empty and a write says that it failed", async () => {
  const store = new CorvaneStore();
  await expect(store.saveCard(exampleCard(), undefined)).rejects.toThrow("closed");
  await expect(store.linkMonarchAccount({ last4: "1234" }, exampleCard())).rejects.toThrow("closed");
  expect([store.cards, store.card("c1"), store.taxYear(2025), store.dismissals.size]).toEqual([
    [],
    undefined,
    undefined,
    0,
  ]);
});

test("a burst of changes is one notice, 60 ms after the last; a read sees each change at once", async () => {
  const { store } = await openStore();
  const heard = vi.fn();
  store.listen(heard);
  for (let i = 1; i <= 10; i++) {
    await store.saveCard(exampleCard({ id: `c${i}` }), undefined);
    expect(store.cards).toHaveLength(i);
    vi.advanceTimersByTime(10);
  }
  vi.advanceTimersByTime(49);
  expect(heard).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(heard).toHaveBeenCalledOnce();
});

test("choosing a person is heard at once, choosing the same one again not at all", async () => {
  const { store } = await openStore();
  const heard = vi.fn();
  store.listen(heard);
  const { version } = store;
  store.setTaxpayer("t1");
  store.setTaxpayer("t1");
  expect(heard).toHaveBeenCalledOnce();
  expect(store.version).toBe(version + 1);
});

test("another engine brings its own records, and the old one is heard no more", async () => {
  const first = await openStore();
  const second = await openStore();
  await first.store.saveCard(exampleCard({ id: "old" }), undefined);
  await second.store.saveCard(exampleCard({ id: "new" }), undefined);
  const heard = vi.fn();
  first.store.listen(heard);
  first.store.attach(second.engine);
  expect(heard).toHaveBeenCalledOnce();
  expect(first.store.cards.map(({ id }) => id)).toEqual(["new"]);
  const rest = new CorvaneStore();
  rest.attach(first.engine);
  await rest.saveCard(exampleCard({ id: "later" }), undefined);
  vi.advanceTimersByTime(1000);
  expect(heard).toHaveBeenCalledOnce();
});

test("an edit leaves every list and record that it doesn't concern the same object", async () => {
  const { store } = await openStore();
  await store.saveCard(exampleCard({ id: "a", annualFee: 95 }), undefined);
  await store.saveCard(exampleCard({ id: "b" }), undefined);
  await store.saveSubscription(exampleSubscription(), undefined);
  const { cards, spendRows, subscriptions } = store;
  await store.dismiss("account:1");
  expect(store.cards).toBe(cards);
  expect(store.spendRows).toBe(spendRows);
  await store.saveCard(exampleCard({ id: "b", name: "New" }), undefined);
  expect(store.cards).not.toBe(cards);
  expect(store.cards[0]).toBe(cards[0]);
  expect(store.subscriptions).toBe(subscriptions);
  expect(store.spendRows).toEqual(spendRows);
  expect(store.spendRows[0]).toBe(spendRows[0]);
});
