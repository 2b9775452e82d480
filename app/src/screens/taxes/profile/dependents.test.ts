import { expect, test } from "vitest";
import { TaxYear } from "../../../models/index.ts";
import { withChildren, withDependents } from "./dependents.ts";

const updatedAt = Temporal.PlainDateTime.from("2026-01-02");
const year = (dependents?: number, childrenUnder17?: number) =>
  new TaxYear({ year: 2025, dependents, childrenUnder17, amounts: {}, updatedAt });

test.each([
  ["one dependent more", withDependents(year(2, 1), 1), [3, 1]],
  ["one fewer of two, both under 17", withDependents(year(2, 2), -1), [1, 1]],
  ["one fewer of three, one under 17", withDependents(year(3, 1), -1), [2, 1]],
  ["none left", withDependents(year(1, 1), -1), [0, 0]],
  ["fewer than none", withDependents(year(), -1), [0, 0]],
  ["one child more", withChildren(year(2, 1), 1), [2, 2]],
  ["more children than dependents", withChildren(year(2, 2), 1), [2, 2]],
  ["one child fewer of too many", withChildren(year(2, 5), -1), [2, 1]],
])("%s", (_, changed, [dependents, children]) => {
  expect([changed.dependents, changed.children]).toEqual([dependents, children]);
});
