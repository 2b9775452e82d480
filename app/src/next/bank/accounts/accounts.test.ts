import { expect, test } from "vitest";
import { dropPlace } from "./drag.ts";
import { monogramOf } from "./monogram.ts";

test.each([
  ["Bank of America", "BA"],
  ["Chase", "Ch"],
  ["U.S. Bank", "US"],
  ["The Vanguard Group", "VG"],
  ["X", "X"],
  ["1822", ""],
  [undefined, ""],
])("%j has the monogram %j", (name, monogram) => {
  expect(monogramOf(name)).toBe(monogram);
});

test.each([
  ["stays where it hardly moves", 1, 20, 1],
  ["goes down behind one whose middle its lower edge has passed", 1, 61, 2],
  ["goes down behind several", 0, 400, 3],
  ["goes up before one whose middle its upper edge has passed", 2, -61, 1],
  ["goes up to the top", 3, -900, 0],
])("a group that is dragged %s", (_, from, moved, to) => {
  const places = [0, 110, 220, 330].map((top) => ({ top, bottom: top + 100 }));
  expect(dropPlace(places, from, moved)).toBe(to);
});
