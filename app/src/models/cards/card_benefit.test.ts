import { expect, test } from "vitest";
import { type BenefitPeriod, CardBenefit } from "./card_benefit.ts";

const benefit = (values: object) => CardBenefit.fromJson({ id: "b1", name: "Credit", ...values });

test.each<[number, BenefitPeriod, number | undefined, number, string]>([
  [1, "daily", undefined, 365, "Daily"],
  [10, "weekly", 2, 260, "Every 2 weeks"],
  [10, "monthly", undefined, 120, "Monthly"],
  [50, "monthly", 2, 300, "Every 2 months"],
  [25, "quarterly", -1, 100, "Quarterly"],
  [300, "semiannual", undefined, 600, "Every 6 months"],
  [100, "annual", 4, 25, "Every 4 years"],
  [100, "annual", 0, 100, "Yearly"],
  [100, "oneTime", 3, 0, "One-time"],
  [100, "ongoing", 3, 0, "Ongoing"],
])("$%d %s × %s is worth $%d a year and renews %s", (value, period, periodCount, annual, label) => {
  const { annualValue, interval } = benefit({ value, period, periodCount });
  expect([annualValue, interval.label]).toEqual([annual, label]);
});

test.each([
  [{ period: "annual" }, undefined, undefined],
  [{ period: "annual", effectiveValue: 60 }, undefined, 60],
  [{ period: "monthly", value: 15 }, 180, 180],
  [{ period: "monthly", value: 15, effectiveValue: 5 }, 180, 60],
  [{ period: "monthly", value: 15, effectiveValue: 40, effectivePeriod: "semiannual" }, 180, 80],
])("%j has a face value of %s a year and a worth of %s", (values, annualValue, annualWorth) => {
  expect(benefit(values)).toMatchObject({ annualValue, annualWorth });
});
