import { expect, test } from "vitest";
import { storedShare } from "./share_field.tsx";

test.each([
  [undefined, undefined],
  [0, 0],
  [33.3, 33.3],
  [100, undefined],
  [150, undefined],
])("a share of %s percent is stored as %s", (typed, stored) => {
  expect(storedShare(typed)).toBe(stored);
});
