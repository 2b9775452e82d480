import { expect, test } from "vitest";
import { livedIn, workedFor } from "../testing/life_example.ts";
import { residencyIn, splitsIn, workIn } from "./residency.ts";
import type { StateSpan } from "./state_spans.ts";

const job = (state: string, from: string, until?: string) => workedFor("Acme", state, from, until);
const shown = (spans: readonly StateSpan[]) =>
  spans.map((it) => `${it.state} ${it.from} ${it.to} ${it.days}`);

test.each([
  ["no address", [], ["undefined 2024-01-01 2024-12-31 366"]],
  [
    "a move, whatever the order and the letters",
    [livedIn("sc ", "2024-06-15"), livedIn("nc", "2019-01-01")],
    ["NC 2024-01-01 2024-06-14 166", "SC 2024-06-15 2024-12-31 200"],
  ],
  [
    "the first address begins in the year, another after it",
    [livedIn("NC", "2024-03-10"), livedIn("SC", "2025-01-01")],
    ["undefined 2024-01-01 2024-03-09 69", "NC 2024-03-10 2024-12-31 297"],
  ],
] as const)("lived in: %s", (_, addresses, spans) => {
  expect(shown(residencyIn(2024, addresses))).toEqual(spans);
});

test("a job that has ended leaves the days after it empty, an earlier job's too", () => {
  const jobs = [job("DC", "2020-01-01"), job("VA", "2024-03-01", "2024-05-31")];
  expect(shown(workIn(2024, jobs))).toEqual([
    "DC 2024-01-01 2024-02-29 60",
    "VA 2024-03-01 2024-05-31 92",
    "undefined 2024-06-01 2024-12-31 214",
  ]);
  expect(shown(workIn(2024, [job("DC", "2018-01-01"), job("VA", "2019-01-01", "2021-06-30")]))).toEqual([
    "undefined 2024-01-01 2024-12-31 366",
  ]);
});

test("days of living in one state and working in another", () => {
  const homes = [livedIn("MD", "2020-01-01"), livedIn("DC", "2024-07-01")];
  const splits = splitsIn(2024, homes, [job("DC", "2020-01-01"), job("VA", "2024-12-01")]);
  expect(splits.map((it) => `${it.live} ${it.work} ${it.from} ${it.to} ${it.workStateExempt}`)).toEqual([
    "MD DC 2024-01-01 2024-06-30 true",
    "DC VA 2024-12-01 2024-12-31 false",
  ]);
});
