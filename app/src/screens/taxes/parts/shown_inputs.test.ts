import { expect, test } from "vitest";
import { PersonalHome } from "../../../models/index.ts";
import { examplePerson } from "../../../tax/testing/example_person.ts";
import { livedIn } from "../../../tax/testing/life_example.ts";
import { shownInputs } from "./shown_inputs.ts";

test("payments are asked for in each state that has a return, also where only a house was sold", () => {
  const day = Temporal.PlainDate.from;
  const cabin = new PersonalHome({
    id: "cabin",
    name: "Cabin",
    state: "SC",
    use: "second",
    purchasePrice: 100_000,
    purchasedOn: day("2016-05-20"),
    until: day("2025-06-12"),
    endedAs: "sold",
    salePrice: 150_000,
    addedAt: Temporal.PlainDateTime.from("2024-01-01"),
  });
  const person = examplePerson({ addresses: [livedIn("NC", "2020-01-01")], homes: [cabin] });
  expect(shownInputs(person, 2025, "payments")).toEqual([
    "estimatedPayments",
    "stateTaxPaid",
    "ncEstimated",
    "scEstimated",
  ]);
});
