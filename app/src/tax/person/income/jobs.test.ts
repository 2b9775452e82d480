import { expect, test } from "vitest";
import { TaxYear } from "../../../models/index.ts";
import { examplePerson } from "../../testing/example_person.ts";
import { workedFor } from "../../testing/life_example.ts";
import { jobs } from "./jobs.ts";

test("a couple's jobs go on beside each other, also in a year that has no filing status yet", () => {
  const updatedAt = Temporal.PlainDateTime.from("2025-03-01");
  const taxYears = new Map([
    [2024, new TaxYear({ year: 2024, filingStatus: "single", amounts: {}, updatedAt })],
    [2025, new TaxYear({ year: 2025, filingStatus: "joint", amounts: {}, updatedAt })],
  ]);
  const workplaces = [workedFor("Acme", "NC", "2015-01-01"), workedFor("Best", "NC", "2020-01-01")];
  const person = examplePerson({ workplaces, taxYears });
  const endIn = (year: number) => jobs(person, year)[0]?.until?.toString();
  expect([endIn(2024), endIn(2025), endIn(2026)]).toEqual(["2019-12-31", undefined, undefined]);
});
