import { expect, test } from "vitest";
import { examplePerson } from "../../testing/example_person.ts";
import { day, workedFor } from "../../testing/life_example.ts";
import { jobAfter, jobsEndedByNext, jobsOpenAt, jobsWithoutEnd } from "./jobs_beside.ts";

const mill = workedFor("Mill", "NC", "2012-01-01", "2014-12-31");
const acme = workedFor("Acme", "NC", "2015-01-01");
const moved = workedFor("ACME Inc", "SC", "2018-01-01");
const beta = workedFor("Beta", "SC", "2024-03-01");
const person = examplePerson({ workplaces: [beta, moved, acme, mill] }); // the newest first
const names = (jobs: readonly { readonly employer: string }[]) => jobs.map(({ employer }) => employer).join();

test.each([
  ["Café", "2026-09-01", "Beta"],
  ["Beta", "2026-09-01", ""], // another place of the same employer
  ["Café", "2020-05-01", "ACME Inc"],
  ["Café", "2013-05-01", ""], // has a last day
])("a job at %s that begins on %s may end that at %s", (employer, from, open) => {
  expect(names(jobsOpenAt(person, { id: "new", employer, from: day(from) }))).toBe(open);
});

test("a job without a last day asks whether it went on when the next one began", () => {
  const after = (job: typeof acme) => {
    const found = jobAfter(person, job);
    return found && `${found.next.employer} ${found.goesOn}`;
  };
  expect([mill, moved, beta].map(after)).toEqual([undefined, "Beta false", undefined]);
  expect(after(moved.copyWith({ goesOn: true }))).toBe("Beta true");
});

test("jobs that can still be said to have stopped, and those that only the next one ended", () => {
  expect([names(jobsWithoutEnd(person)), names(jobsEndedByNext(person))]).toEqual([
    "Beta,ACME Inc",
    "Acme,ACME Inc",
  ]);
});
