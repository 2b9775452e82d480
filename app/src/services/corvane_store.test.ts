import { expect, test } from "vitest";
import { exampleCard } from "../models/testing/examples.ts";
import { CorvaneStore } from "./corvane_store.ts";
import { openStore } from "./testing/open_store.ts";

test("what is written through a writer is part of its transaction, or no step of undo", async () => {
  const { engine } = await openStore();
  const store = CorvaneStore.instance;
  store.attach(engine);
  await store.saveCard(exampleCard({ id: "a", last4: "1" }));
  await engine.runTransaction(async (writer) => {
    const together = CorvaneStore.via(writer);
    await together.saveCard(exampleCard({ id: "b" }));
    expect(together.cards).toBe(store.cards);
    await together.linkMonarchAccount({ last4: "1" }, together.card("b"));
  });
  await engine.outsideUndo((writer) => CorvaneStore.via(writer).saveCard(exampleCard({ id: "c" })));
  const last4s = () => store.cards.map(({ id, last4 }) => [id, last4]);
  expect(last4s()).toEqual([
    ["a", undefined],
    ["b", "1"],
    ["c", undefined],
  ]);
  await engine.undo();
  expect(last4s()).toEqual([
    ["a", "1"],
    ["c", undefined],
  ]);
  store.dispose();
  expect(store.cards).toEqual([]);
});
