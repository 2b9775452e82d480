import { expect, test } from "vitest";
import { sharePercent } from "./share_percent.ts";

test.each([
  [undefined, undefined, undefined, 100],
  [60, undefined, undefined, 60],
  [60, { t1: 25 }, "t1", 25],
  [60, { t1: 25 }, "t2", 15],
  [undefined, { t1: 25 }, "t2", 0],
  [undefined, undefined, "t1", 0],
  [80, { t1: "some" }, "t1", 20],
  [40, { t1: 90 }, "t1", 90],
])(
  "the household holds %s and the taxpayers %j: %s has %d percent",
  (ownership, shares, taxpayer, percent) => {
    expect(sharePercent(ownership, shares, taxpayer)).toBe(percent);
  },
);
