import { DbEngine, MemoryStorage } from "orv_db";
import { modelRegistry } from "../../db/model_registry.ts";
import { CorvaneStore } from "../corvane_store.ts";

/** A store over an engine of its own, for tests. */
export async function openStore(): Promise<{ store: CorvaneStore; engine: DbEngine }> {
  const engine = new DbEngine({ device: "a", storage: new MemoryStorage(), registry: modelRegistry });
  await engine.load();
  const store = new CorvaneStore();
  store.attach(engine);
  return { store, engine };
}
