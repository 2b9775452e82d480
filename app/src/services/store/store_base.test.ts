import { DbEngine, MemoryStorage } from "orv_db";
import { rising, sorted } from "platform";
import { expect, test } from "vitest";
import { modelRegistry } from "../../db/model_registry.ts";
import { Tag } from "../../models/index.ts";
import { StoreBase } from "./store_base.ts";

const byName = (tags: readonly Tag[]) =>
  sorted(
    tags,
    rising((tag) => tag.name),
  );
const coloured = (tags: readonly Tag[]) => tags.filter((tag) => tag.color);

/** A store of other records than the app's own. */
class TagStore extends StoreBase {
  protected override labelOf(): string {
    return "tag";
  }

  get tags(): readonly Tag[] {
    return this.records.view(byName, this.records.all(Tag));
  }

  get colouredTags(): readonly Tag[] {
    return this.records.view(coloured, this.tags);
  }

  saveTag(tag: Tag, shown: Tag | undefined) {
    return this.write(this.saving(`tag/${tag.id}`, tag, shown));
  }

  async saveLater(tag: Tag) {
    await undefined;
    return this.saveTag(tag, undefined);
  }
}

test("another store needs no more than its own records", async () => {
  const engine = new DbEngine({ device: "a", storage: new MemoryStorage(), registry: modelRegistry });
  await engine.load();
  const store = new TagStore();
  store.attach(engine);
  const tag = (id: string, color?: string) => new Tag({ id, name: id, color, addedAt: at });
  const at = Temporal.PlainDateTime.from("2026-01-01T10:00");
  await store.together((store) => [
    store.saveTag(tag("b", "amber"), undefined),
    store.saveTag(tag("a"), undefined),
  ]);
  const names = (tags: readonly Tag[]) => tags.map(({ name }) => name);
  expect([names(store.tags), names(store.colouredTags)]).toEqual([["a", "b"], ["b"]]);
  expect(store.colouredTags).toBe(store.colouredTags);
  await expect(store.saveTag(tag("c"), tag("c"))).rejects.toThrow("This tag was deleted");
  // What doesn't begin at once would be left out; it must not seem saved.
  await expect(store.together((store) => [store.saveLater(tag("c"))])).rejects.toThrow("too late");
});
