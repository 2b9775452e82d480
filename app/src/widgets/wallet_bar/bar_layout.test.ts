import { expect, test } from "vitest";
import { dividerIndex, segmentWidths } from "./bar_layout.ts";

test.each([
  ["by their shares", [1, 3], 100, [25, 75]],
  ["never too narrow to be tapped", [1, 1, 998], 300, [5, 5, 290]],
  ["the wide ones make room by what they can spare", [1, 10, 100], 111, [5, 9.8, 96.2]],
  ["all alike where there is no room for that", Array(10).fill(7), 40, Array(10).fill(4)],
  ["before the bar has a width", [1, 2], 0, [0, 0]],
])("the parts of a bar are as wide: %s", (_, values, width, widths) => {
  const actual = segmentWidths(values, width);
  expect(actual.map((value) => Math.round(value * 10) / 10)).toEqual(widths);
});

test.each([
  ["after the first one drawn", [0, 5, 3, 0], 2, 1],
  ["nowhere with nothing before it", [0, 0, 3, 4], 2, undefined],
  ["nowhere with nothing after it", [3, 4, 0], 2, undefined],
  ["nowhere unless asked for", [3, 4], undefined, undefined],
])("the divider stands %s", (_, values, dividerAfter, index) => {
  expect(dividerIndex(values, dividerAfter)).toBe(index);
});
