import { expect, test } from "vitest";
import { CardBenefit } from "../../../models/index.ts";
import { withoutLeftovers } from "./without_leftovers.ts";

const monthly = { value: 10, period: "monthly" };
const ongoing = { period: "ongoing" };

test.each([
  ["a value that is typed, then no longer paid out", { ...ongoing, value: 10 }, ongoing],
  [
    "a period of an effective value that isn't there",
    { ...monthly, effectivePeriod: "annual", effectivePeriodCount: 2 },
    monthly,
  ],
  [
    "an effective value follows the benefit's period",
    { ...monthly, effectiveValue: 5 },
    { ...monthly, effectiveValue: 5 },
  ],
  [
    "0 is a value",
    { ...monthly, effectiveValue: 0, effectivePeriod: "annual" },
    { ...monthly, effectiveValue: 0, effectivePeriod: "annual" },
  ],
  [
    "an ongoing benefit is worth something in a year",
    { ...ongoing, effectiveValue: 5 },
    { ...ongoing, effectiveValue: 5, effectivePeriod: "annual" },
  ],
  ["what doesn't renew has no day for it", { period: "oneTime", anniversary: true }, { period: "oneTime" }],
  ["what follows the calendar says so by saying nothing", { ...monthly, anniversary: false }, monthly],
])("%s", (_, left, stored) => {
  const benefit = (values: object) => CardBenefit.fromJson({ id: "b", name: "Credit", ...values });
  expect(withoutLeftovers(benefit(left)).toJson()).toEqual(benefit(stored).toJson());
});
