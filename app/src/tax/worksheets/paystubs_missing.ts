import { groupBy } from "platform";
import { moveKey, type PayStub, type TaxAddress, type W2 } from "../../models/index.ts";
import { employerKey } from "./employer_key.ts";
import { type Job, jobAcross, jobsIn } from "./jobs.ts";
import { knownWages } from "./known_wages.ts";
import { movesIn } from "./moves.ts";
import { wagesBeforeMove } from "./wages_before_move.ts";

/** An employer whose wages before a move nobody knows. */
export interface MissingPaystub {
  readonly employer: string;
  readonly move: Temporal.PlainDate;
  /** The state moved to, as typed. */
  readonly state: string;
}

/** The paystubs that would tell what was earned before each of the year's moves, also for who is on no timeline. */
export function paystubsMissing(from: {
  readonly addresses: readonly TaxAddress[];
  readonly jobs: readonly Job[];
  readonly payStubs: readonly PayStub[];
  readonly w2s: readonly W2[];
  readonly year: number;
}): readonly MissingPaystub[] {
  const { addresses, jobs, payStubs, w2s, year } = from;
  const paidBy = [...w2s.filter(({ wages }) => wages > 0), ...payStubs].filter((it) => it.year === year);
  const byKey = groupBy([...jobsIn(year, jobs), ...paidBy], ({ employer }) => employerKey(employer));
  const employers = [...byKey].map(([key, [{ employer }]]) => [key, employer] as const);

  function isMissing(key: string, employer: string, move: Temporal.PlainDate): boolean {
    const w2 = w2s.find((it) => it.year === year && employerKey(it.employer) === key);
    if (w2)
      return !knownWages(w2, { addresses, jobs, payStubs, w2s }).some(({ day }) => day === moveKey(move));
    return (
      jobAcross(jobs, employer, move) === undefined && wagesBeforeMove(employer, move, payStubs) === undefined
    );
  }

  return movesIn(year, addresses).flatMap(({ date: move, state }) =>
    employers
      .filter(([key, employer]) => isMissing(key, employer, move))
      .map(([, employer]) => ({ employer, move, state })),
  );
}
