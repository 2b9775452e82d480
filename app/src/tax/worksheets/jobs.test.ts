import { expect, test } from "vitest";
import { moveKey } from "../../models/index.ts";
import { exampleW2 } from "../testing/federal_example.ts";
import { day, livedIn, paystub, workedFor } from "../testing/life_example.ts";
import { jobAcross, paystubsMissing, wagesBeforeMove } from "./jobs.ts";
import { movesIn } from "./moves.ts";

const toScInJuly = [livedIn("NC", "2019-01-01"), livedIn("SC", "2025-07-01")];

test.each([
  ["one to another state", toScInJuly, ["2025-07-01 SC"]],
  ["none on 1 January", [livedIn("NC", "2019-01-01"), livedIn("SC", "2025-01-01")], []],
  [
    "none within a state, however it is typed",
    [livedIn("nc", "2019-01-01"), livedIn("NC ", "2025-05-01")],
    [],
  ],
  ["the first address of all", [livedIn("NC", "2025-03-10")], ["2025-03-10 NC"]],
  [
    "there and back, past an address without a state",
    [...toScInJuly, livedIn(" ", "2025-08-01"), livedIn("NC", "2025-09-01")],
    ["2025-07-01 SC", "2025-09-01 NC"],
  ],
] as const)("moves: %s", (_, addresses, moves) => {
  expect(movesIn(2025, addresses).map(({ date, state }) => `${date} ${state}`)).toEqual(moves);
});

const acme = workedFor("Acme", "NC", "2020-01-01");
test.each([
  ["an employer without a job", [], undefined],
  ["the only job", [acme], undefined],
  ["a job that begins with the move", [workedFor("Acme", "SC", "2025-07-01")], false],
  ["another job from the day of the move", [acme, workedFor("Best", "SC", "2025-07-01")], true],
  ["another job from the day after", [acme, workedFor("Best", "SC", "2025-07-02")], undefined],
  ["a new office of the same employer", [acme, workedFor(" ACME", "SC", "2025-07-01")], undefined],
  [
    "back at an earlier employer",
    [acme, workedFor("Best", "NC", "2022-01-01"), workedFor("Acme", "NC", "2024-01-01")],
    undefined,
  ],
] as const)("wages all earned before a move: %s", (_, workplaces, all) => {
  expect(jobAcross(workplaces, "acme ", day("2025-07-01"))).toBe(all);
});

test("wages before a move are those typed for the W-2, else those of the last paystub of the year before it", () => {
  const move = day("2025-07-01");
  const stubs = [
    paystub("Acme", "2024-12-31", 90_000),
    paystub("acme ", "2025-06-13", 44_000),
    paystub("Acme", "2025-06-27", 48_000),
    paystub("Acme", "2025-07-01", 50_000),
    paystub("Best", "2025-06-30", 70_000),
  ];
  const w2 = exampleW2({ wagesBeforeMove: { [moveKey(move)]: 47_500 } });
  expect(wagesBeforeMove("Acme", move, stubs, { w2 })).toBe(47_500);
  expect(wagesBeforeMove("Acme", move, stubs, { w2: exampleW2({}) })).toBe(48_000);
  expect(wagesBeforeMove("Acme", move, stubs.slice(0, 1))).toBeUndefined();
});

test("a paystub is missing once for each employer and move, and not from jobs that had ended before", () => {
  const workplaces = [
    workedFor("Old Mill", "NC", "2012-01-01", "2019-12-31"),
    acme,
    workedFor("Acme", "SC", "2025-07-01"),
  ];
  const year = { addresses: toScInJuly, stubs: [], w2s: [], workplaces, year: 2025 };
  expect(paystubsMissing(year)).toEqual([{ employer: "Acme", move: day("2025-07-01"), state: "SC" }]);
  expect(paystubsMissing({ ...year, stubs: [paystub("Acme", "2025-06-27", 48_000)] })).toEqual([]);
});
