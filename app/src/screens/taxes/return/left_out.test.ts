import { expect, test } from "vitest";
import { TaxYear } from "../../../models/index.ts";
import { exampleTxn } from "../../../monarch/testing/examples.ts";
import { examplePerson } from "../../../tax/testing/example_person.ts";
import { leftOutOf } from "./left_out.ts";

test.each([
  [undefined, true],
  [900, false],
])(
  "an estimated payment that Monarch saw isn't counted until it is typed: %s",
  (estimatedPayments, isMissing) => {
    const payments = [exampleTxn({ id: "june", date: "2025-06-15", amount: -900, merchant: "IRS" })];
    const amounts = estimatedPayments === undefined ? {} : { estimatedPayments };
    const taxYear = new TaxYear({
      year: 2025,
      amounts,
      updatedAt: Temporal.PlainDateTime.from("2026-01-02"),
    });
    const person = examplePerson({
      allTransactions: payments,
      payments,
      taxYears: new Map([[2025, taxYear]]),
    });
    const text = "Estimated payments that Monarch saw, until you take them over under Payments.";
    expect(leftOutOf(person, 2025).includes(text)).toBe(isMissing);
  },
);
