import { falling, rising, sorted } from "platform";
import type { PayStub, TaxAddress, W2, Workplace } from "../../models/index.ts";
import { isAfter } from "../days.ts";
import { movesIn } from "./moves.ts";

/** Employers count as the same whatever the capitals and the spaces around the name. */
export const employerKey = (employer: string) => employer.trim().toLowerCase();

/**
 * What the dates of the jobs tell of a year's wages from an employer: true when all of them were earned before
 * the day, as another job had begun by then; false when none were. Undefined when the job runs across the day.
 */
export function jobAcross(
  workplaces: readonly Workplace[],
  employer: string,
  day: Temporal.PlainDate,
): boolean | undefined {
  const jobs = sorted(workplaces, rising(startOf));
  const isTheirs = (job: Workplace) => employerKey(job.employer) === employerKey(employer);
  if (!jobs.some(isTheirs)) return undefined;
  const current = jobs.findLastIndex((job) => isTheirs(job) && isAfter(day, job.from));
  if (current < 0) return false;
  const next = jobs.slice(current + 1).find((job) => !isTheirs(job));
  return next && !isAfter(next.from, day) ? true : undefined;
}

/** The year's wages up to a move: as typed for the W-2, else as the last paystub before it has them. */
export function wagesBeforeMove(
  employer: string,
  move: Temporal.PlainDate,
  paystubs: readonly PayStub[],
  { w2 }: { readonly w2?: W2 | undefined } = {},
): number | undefined {
  const typed = w2?.wagesBefore(move);
  if (typed !== undefined) return typed;
  const before = paystubs.filter(
    (stub) =>
      employerKey(stub.employer) === employerKey(employer) &&
      stub.year === move.year &&
      isAfter(move, stub.payDate),
  );
  const latest = falling((stub: PayStub) => stub.payDate.toString());
  return sorted(before, latest)[0]?.taxableWages;
}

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
  readonly stubs: readonly PayStub[];
  readonly w2s: readonly W2[];
  readonly workplaces: readonly Workplace[];
  readonly year: number;
}): readonly MissingPaystub[] {
  const { addresses, stubs, w2s, workplaces, year } = from;
  const jobs = sorted(workplaces, rising(startOf)).filter(({ until }) => !until || until.year >= year);
  const employers = new Map(jobs.map(({ employer }) => [employerKey(employer), employer]));
  const w2Of = (key: string) => w2s.find((w2) => w2.year === year && employerKey(w2.employer) === key);
  return movesIn(year, addresses).flatMap(({ date: move, state }) =>
    [...employers]
      .filter(([, employer]) => jobAcross(workplaces, employer, move) === undefined)
      .filter(([key, employer]) => wagesBeforeMove(employer, move, stubs, { w2: w2Of(key) }) === undefined)
      .map(([, employer]) => ({ employer, move, state })),
  );
}

const startOf = ({ from }: Workplace) => from.toString();
