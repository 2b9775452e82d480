import { expect, test } from "vitest";
import { exampleW2 } from "../testing/federal_example.ts";
import { alone, day, paystub, workedFor } from "../testing/life_example.ts";
import { type JobRecords, jobAcross, jobsIn, jobsOf } from "./jobs.ts";

const acme = workedFor("Acme", "NC", "2015-01-01");
const best = workedFor("Best", "SC", "2024-03-01");
const w2From = (employer: string, year: number) => exampleW2({ employer, year });

test.each<[string, Partial<JobRecords>, string]>([
  ["the next job of one person", {}, "2024-02-29"],
  ["not the next job of a couple", { statusIn: () => "joint" }, "none"],
  [
    "the next job of who married later",
    { statusIn: (year) => (year > 2024 ? "joint" : "single") },
    "2024-02-29",
  ],
  ["not the next job, as the user says", { workplaces: [acme.copyWith({ goesOn: true }), best] }, "none"],
  [
    "the next job, as one of a couple says",
    { statusIn: () => "joint", workplaces: [acme.copyWith({ goesOn: false }), best] },
    "2024-02-29",
  ],
  [
    "its own last day",
    { workplaces: [workedFor("Acme", "NC", "2015-01-01", "2024-05-31"), best] },
    "2024-05-31",
  ],
  ["nothing, as a W-2 of a later year shows", { w2s: [w2From("ACME ", 2025)] }, "none"],
  [
    "the next job, when a W-2 comes after a year without one",
    { w2s: [w2From("Best", 2025), w2From("Acme", 2026), w2From("Best", 2026)] },
    "2024-02-29",
  ],
  ["the next job, in spite of a W-2 of the same year", { w2s: [w2From("Acme", 2024)] }, "2024-02-29"],
  ["nothing, as a later paystub shows", { payStubs: [paystub("acme", "2024-06-14", 50_000)] }, "none"],
  [
    "the next job, after which the last pay came",
    { payStubs: [paystub("Acme", "2024-03-15", 20_000)] },
    "2024-02-29",
  ],
  [
    "a job that began after the last W-2",
    { w2s: [w2From("Acme", 2025)], workplaces: [best, acme, workedFor("Corner Café", "NC", "2025-09-01")] },
    "2025-08-31",
  ],
  [
    "a new place with the same employer, also for a couple",
    { statusIn: () => "joint", workplaces: [acme, workedFor("acme", "SC", "2023-07-01")] },
    "2023-06-30",
  ],
  [
    "a new place with the same employer, though its own last day comes later",
    {
      workplaces: [
        workedFor("Acme", "NC", "2015-01-01", "2023-12-31"),
        workedFor("acme", "SC", "2023-07-01"),
      ],
    },
    "2023-06-30",
  ],
  [
    "no job that began on the same day",
    { workplaces: [acme, workedFor("Best", "SC", "2015-01-01")] },
    "none",
  ],
])("a job is ended by %s", (_, records, until) => {
  const jobs = jobsOf({
    workplaces: [best, acme],
    w2s: [],
    payStubs: [],
    statusIn: () => "single",
    ...records,
  });
  expect(`${jobs[0]!.employer} ${jobs[0]!.until ?? "none"}`).toBe(`Acme ${until}`);
});

test("the jobs of a year are those with a day of it", () => {
  const jobs = alone([
    workedFor("Old Mill", "NC", "2012-01-01"),
    acme,
    workedFor("Best", "SC", "2025-01-01"),
  ]);
  const of = (year: number) => jobsIn(year, jobs).map(({ employer }) => employer);
  expect([of(2011), of(2014), of(2015), of(2024), of(2025)]).toEqual([
    [],
    ["Old Mill"],
    ["Acme"],
    ["Acme"],
    ["Best"],
  ]);
});

test("a job whose last day was once set before its first is in the year of its first", () => {
  const jobs = alone([workedFor("Acme", "NC", "2024-05-01", "2023-12-31")]);
  expect([2023, 2024, 2025].map((year) => jobsIn(year, jobs).length)).toEqual([0, 1, 0]);
});

test.each([
  ["an employer without a job", [], undefined],
  ["the only job", [acme], undefined],
  ["a job that begins with the move", [workedFor("Acme", "SC", "2025-07-01")], false],
  ["a job that ended the day before", [workedFor("Acme", "NC", "2015-01-01", "2025-06-30")], true],
  ["another job from the day of the move", [acme, workedFor("Best", "SC", "2025-07-01")], true],
  ["another job from the day after", [acme, workedFor("Best", "SC", "2025-07-02")], undefined],
  ["a new office of the same employer", [acme, workedFor(" ACME", "SC", "2025-07-01")], undefined],
  [
    "back at an earlier employer",
    [acme, workedFor("Best", "NC", "2022-01-01"), workedFor("Acme", "NC", "2024-01-01")],
    undefined,
  ],
  [
    "back at an earlier employer after the move",
    [acme, workedFor("Best", "NC", "2022-01-01"), workedFor("Acme", "SC", "2025-08-01")],
    false,
  ],
] as const)("wages all earned before a move: %s", (_, workplaces, all) => {
  expect(jobAcross(alone(workplaces), "acme ", day("2025-07-01"))).toBe(all);
});
