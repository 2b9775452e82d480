import { expect, test } from "vitest";
import { searchTags } from "./tag_source.ts";

const tags = { allTags: () => ["Travel", "food", "Fast food", "Éclair"], labelOf: (tag: string) => tag };

test.each([
  ["  ", ["Fast food", "food", "Travel", "Éclair"], false],
  ["foo", ["Fast food", "food"], true],
  [" FOOD ", ["Fast food", "food"], false],
  ["xyz", [], true],
])("searching %j", (search, found, canCreate) => {
  expect(searchTags(tags, search)).toMatchObject({ found, canCreate });
});
