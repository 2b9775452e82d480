import { expect, test } from "vitest";
import { wholeDollars } from "./whole_dollars.ts";

test.each([
  [1234.5, "$1,235"],
  [-1234.5, "−$1,235"],
  [-0.4, "$0"],
])("%d in whole dollars is %s", (amount, text) => {
  expect(wholeDollars(amount)).toBe(text);
});
