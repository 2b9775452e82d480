import { expect, test } from "vitest";
import { W2State } from "../../models/index.ts";
import { exampleW2 } from "../testing/federal_example.ts";
import { alone, livedIn, paystub, workedFor } from "../testing/life_example.ts";
import { type WageFacts, wageCurve } from "./wage_curve.ts";

const moved = [livedIn("NC", "2010-01-01"), livedIn("SC", "2025-07-01")];
const stillAtAcme = alone([workedFor("Acme", "NC", "2015-01-01")]);
const earnedIn = (states: { readonly [state: string]: number }) =>
  Object.entries(states).map(([state, wages]) => new W2State({ state, wages }));
const paydays = [
  { date: "2025-03-31", amount: 3000 },
  { date: "2025-09-30", amount: 5000 },
];

test.each<[string, Partial<WageFacts>, ReturnType<typeof earnedIn>, string]>([
  [
    "the state wages of the W-2, before all else",
    { payStubs: [paystub("Acme", "2025-06-30", 30_000)] },
    earnedIn({ NC: 42_000, SC: 58_000 }),
    "42000 w2",
  ],
  ["those of one of the two states", {}, earnedIn({ SC: 58_000 }), "42000 w2"],
  [
    "not those of a state in which the job stayed",
    { jobs: stillAtAcme, paydays },
    earnedIn({ NC: 100_000 }),
    "37500 paychecks",
  ],
  ["not those of a third state", {}, earnedIn({ GA: 100_000 }), "49589 days"],
  // The employer may have gone on withholding for the state that was left.
  ["not those of one state that has them all", {}, earnedIn({ NC: 100_000 }), "49589 days"],
  [
    "the paystub, where one state has all wages",
    { payStubs: [paystub("Acme", "2025-06-30", 30_000)] },
    earnedIn({ NC: 100_000 }),
    "30000 paystub",
  ],
  [
    "those of both, whatever the job's record says",
    { jobs: stillAtAcme },
    earnedIn({ NC: 42_000, SC: 58_000 }),
    "42000 w2",
  ],
  [
    "the dates of the job",
    { jobs: alone([workedFor("Acme", "NC", "2015-01-01", "2025-06-30")]) },
    [],
    "100000 jobs",
  ],
  [
    "the last paystub before the move",
    { jobs: stillAtAcme, paydays, payStubs: [paystub("Acme", "2025-06-27", 48_000)] },
    [],
    "48000 paystub",
  ],
  [
    "the days of a job that began in the year",
    { jobs: alone([workedFor("Acme", "NC", "2025-06-01")]) },
    [],
    "14019 days",
  ],
])("wages before a move are told by %s", (_, facts, states, expected) => {
  const w2 = exampleW2({ year: 2025, wages: 100_000, states });
  const { atMoves } = wageCurve(w2, {
    addresses: moved,
    jobs: [],
    w2s: [w2],
    payStubs: [],
    paydays: [],
    ...facts,
  });
  expect(atMoves.map(({ wages, source }) => `${Math.round(wages)} ${source}`)).toEqual([expected]);
});

test.each([
  ["the move's day", "2025-07-01"],
  ["the day that the move had before it was corrected", "2025-06-15"],
])("wages typed under %s count", (_, day) => {
  const w2 = exampleW2({ year: 2025, wages: 100_000, wagesBeforeMove: { [day]: 42_000 } });
  const { atMoves } = wageCurve(w2, { addresses: moved, jobs: [], w2s: [w2], payStubs: [], paydays: [] });
  expect(atMoves).toEqual([{ day: "2025-07-01", wages: 42_000, source: "typed" }]);
});

test("what was earned before a move counts before the next one, whatever was typed there", () => {
  const typed = { "2025-05-01": 34_000, "2025-09-01": 17_000 };
  const w2 = exampleW2({ year: 2025, wages: 80_000, wagesBeforeMove: typed });
  const addresses = [...moved.slice(0, 1), livedIn("SC", "2025-05-01"), livedIn("DC", "2025-09-01")];
  const { atMoves } = wageCurve(w2, { addresses, jobs: stillAtAcme, w2s: [w2], payStubs: [], paydays: [] });
  expect(atMoves.map(({ wages }) => wages)).toEqual([34_000, 34_000]);
});
