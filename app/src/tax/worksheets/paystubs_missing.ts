import type { PayStub, TaxAddress, W2 } from "../../models/index.ts";
import { employerKey } from "./employer_key.ts";
import { type Job, jobAcross, jobsIn } from "./jobs.ts";
import { movesIn } from "./moves.ts";
import { wagesBeforeMove } from "./wages_before_move.ts";

/** An employer whose wages before a move nobody knows. */
export interface MissingPaystub {
  readonly employer: string;
  readonly move: Temporal.PlainDate;
  /** The state moved to, as typed. */
  readonly state: string;
}

/** The paystubs that would tell what was earned before each of the year's moves. */
export function paystubsMissing(from: {
  readonly addresses: readonly TaxAddress[];
  readonly jobs: readonly Job[];
  readonly stubs: readonly PayStub[];
  readonly w2s: readonly W2[];
  readonly year: number;
}): readonly MissingPaystub[] {
  const { addresses, jobs, stubs, w2s, year } = from;
  const employers = new Map(jobsIn(year, jobs).map(({ employer }) => [employerKey(employer), employer]));
  const w2Of = (key: string) => w2s.find((w2) => w2.year === year && employerKey(w2.employer) === key);
  return movesIn(year, addresses).flatMap(({ date: move, state }) =>
    [...employers]
      .filter(([, employer]) => jobAcross(jobs, employer, move) === undefined)
      .filter(([key, employer]) => wagesBeforeMove(employer, move, stubs, { w2: w2Of(key) }) === undefined)
      .map(([, employer]) => ({ employer, move, state })),
  );
}
