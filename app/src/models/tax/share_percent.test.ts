import { expect, test } from "vitest";
import { sharePercent, unclaimedPercent } from "./share_percent.ts";

test.each([
  [undefined, undefined, undefined, 100],
  [60, undefined, undefined, 60],
  [60, { t1: 25 }, "t1", 25],
  [60, { t1: 25 }, "t2", 0],
  [undefined, { t1: 25 }, "t2", 0],
  [undefined, undefined, "t1", 0],
  [80, { t1: "some" }, "t1", 0],
  [40, { t1: 90 }, "t1", 90],
])(
  "the household holds %s and the taxpayers %j: %s has %d percent",
  (ownership, shares, taxpayer, percent) => {
    expect(sharePercent(ownership, shares, taxpayer)).toBe(percent);
  },
);

test.each([
  [undefined, undefined, 0],
  [60, undefined, 40],
  [60, { t1: 25 }, 15],
  [0, { t1: 100 }, 0],
  [40, { t1: 90 }, 0],
])(
  "of what the household holds %s and the taxpayers %j of, nobody claims %d percent",
  (ownership, shares, left) => {
    expect(unclaimedPercent(ownership, shares)).toBe(left);
  },
);
