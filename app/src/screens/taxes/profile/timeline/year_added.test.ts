import { expect, test } from "vitest";
import { PersonalHome } from "../../../../models/index.ts";
import { examplePerson } from "../../../../tax/testing/example_person.ts";
import { workedFor } from "../../../../tax/testing/life_example.ts";
import { yearAdded } from "./year_added.ts";

const acme = workedFor("Acme", "NC", "2015-01-01");

test.each([
  ["a job of next year", [acme, workedFor("Beta", "NC", "2026-02-01")], 2026],
  ["a job that ended before", [acme, workedFor("Old", "NC", "2012-01-01", "2013-06-30")], 2013],
  ["the end of a job in next year", [acme.copyWith({ until: Temporal.PlainDate.from("2026-03-31") })], 2026],
  ["a job of the year", [acme, workedFor("Beta", "NC", "2025-02-01")], undefined],
  ["a job that was there before", [acme, workedFor("Beta", "NC", "2019-02-01")], undefined],
  ["nothing", [acme], undefined],
])("on the timeline of 2025, %s leaves its trace or is said to be elsewhere", (_, workplaces, year) => {
  expect(yearAdded(examplePerson({ workplaces: [acme] }), examplePerson({ workplaces }), 2025)).toBe(year);
});

test.each([
  ["2018-03-15", undefined],
  ["2026-03-15", 2026],
])("a main home bought on %s shows on its card, or is said to be elsewhere", (boughtOn, year) => {
  const addedAt = Temporal.PlainDateTime.from("2026-04-01");
  const purchasedOn = Temporal.PlainDate.from(boughtOn);
  const oak = new PersonalHome({ id: "oak", name: "Oak", state: "NC", use: "main", purchasedOn, addedAt });
  expect(yearAdded(examplePerson(), examplePerson({ homes: [oak] }), 2025)).toBe(year);
});
