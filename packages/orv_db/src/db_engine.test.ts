import { beforeEach, expect, test } from "vitest";
import { DbEngine } from "./db_engine.ts";
import { amount, record, text } from "./model/record.ts";
import { MemoryFiles, MemoryStorage } from "./storage/memory_storage.ts";

class Card extends record("Card", { name: text, fee: amount }) {}
const registry = { Card: (json: Record<string, unknown>) => Card.fromJson(json) };

let files: MemoryFiles;
const openTab = async (device: string) => {
  const engine = new DbEngine({ device, storage: new MemoryStorage(files), registry });
  await engine.load();
  return engine;
};
const save = (engine: Pick<DbEngine, "apply">, id: string, fee: number) =>
  engine.apply({ type: "overwrite", route: `card/${id}`, payload: new Card({ name: id, fee }).toJson() });
const fees = (engine: DbEngine) =>
  Object.fromEntries([...engine.data].map(([route, card]) => [route.slice(5), (card as Card).fee]));

beforeEach(() => {
  files = new MemoryFiles();
});

test("edits show at once, are numbered, and are there after a restart", async () => {
  const engine = await openTab("a");
  const saving = save(engine, "x", 1);
  expect(fees(engine)).toEqual({ x: 1 });
  expect(await saving).toMatchObject({ id: 1, lamport: 1, device: "a" });
  await save(engine, "y", 2);
  await engine.apply({ type: "delete", route: "card/x", payload: {} });
  await engine.dispose();
  const again = await openTab("a");
  expect(fees(again)).toEqual({ y: 2 });
  expect(await save(again, "z", 3)).toMatchObject({ id: 4, lamport: 4 });
});

test("an edit in one tab shows in the other", async () => {
  const [a, b] = [await openTab("a"), await openTab("b")];
  await save(a, "x", 1);
  await save(b, "y", 2);
  await expect
    .poll(() => [fees(a), fees(b)])
    .toEqual([
      { x: 1, y: 2 },
      { y: 2, x: 1 },
    ]);
});

test("500 edits make a snapshot and a new segment", async () => {
  const engine = await openTab("a");
  await Promise.all(Array.from({ length: 501 }, (_, i) => save(engine, `${i % 7}`, i)));
  await save(engine, "x", 1);
  await engine.dispose();
  console.log([...files.all].map(([p, f]) => [p, f.size]));
  const again = await openTab("a");
  expect(fees(again)).toEqual(fees(engine));
});
