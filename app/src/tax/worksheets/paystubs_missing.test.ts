import { expect, test } from "vitest";
import { W2State } from "../../models/index.ts";
import { exampleW2 } from "../testing/federal_example.ts";
import { alone, day, livedIn, paystub, workedFor } from "../testing/life_example.ts";
import { paystubsMissing } from "./paystubs_missing.ts";
import { wagesBeforeMove } from "./wages_before_move.ts";

test("wages before a move are those of the year's last paystub before it", () => {
  const move = day("2025-07-01");
  const stubs = [
    paystub("Acme", "2024-12-31", 90_000),
    paystub("acme ", "2025-06-13", 44_000),
    paystub("Acme", "2025-06-27", 48_000),
    paystub("Acme", "2025-07-01", 50_000),
    paystub("Best", "2025-06-30", 70_000),
  ];
  expect(wagesBeforeMove("Acme", move, stubs)).toBe(48_000);
  expect(wagesBeforeMove("Acme", move, stubs.slice(0, 1))).toBeUndefined();
});

test("a paystub is missing once for each employer and move, and not from jobs that had ended before", () => {
  const jobs = alone([
    workedFor("Old Mill", "NC", "2012-01-01", "2019-12-31"),
    workedFor("Acme", "NC", "2020-01-01"),
    workedFor("Acme", "SC", "2025-07-01"),
  ]);
  const addresses = [livedIn("NC", "2019-01-01"), livedIn("SC", "2025-07-01")];
  const year = { addresses, jobs, payStubs: [], w2s: [], year: 2025 };
  expect(paystubsMissing(year)).toEqual([{ employer: "Acme", move: day("2025-07-01"), state: "SC" }]);
  expect(paystubsMissing({ ...year, payStubs: [paystub("Acme", "2025-06-27", 48_000)] })).toEqual([]);
  const states = [new W2State({ state: "NC", wages: 48_000 }), new W2State({ state: "SC", wages: 52_000 })];
  expect(paystubsMissing({ ...year, w2s: [exampleW2({ wages: 100_000, states })] })).toEqual([]);
});
