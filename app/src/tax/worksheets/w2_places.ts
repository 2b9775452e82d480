import { sum } from "platform";
import type { TaxAddress, W2 } from "../../models/index.ts";
import { stateCode } from "../state_code.ts";
import { employerKey } from "./employer_key.ts";
import { type Job, jobsOfW2 } from "./jobs.ts";
import { residencyIn, type WorkSpan, workIn } from "./residency.ts";

/** What tells where the work of a W-2 was done. */
export interface WorkRecords {
  readonly addresses: readonly TaxAddress[];
  readonly jobs: readonly Job[];
  /** With all of the W-2's year. */
  readonly w2s: readonly W2[];
}

type ByState = ReadonlyMap<string, number>;

/** Days at one home on which the work of a W-2 was done in one state. */
export interface Place extends Pick<WorkSpan<unknown>, "live" | "from" | "to"> {
  readonly work: string;
}

/**
 * Where the work of a W-2 was done, as the timeline has it. Since a move that leaves it open, and for a job that isn't on
 * the timeline, it was done at home if the state lines say so.
 */
export function placesOf(w2: W2, records: WorkRecords): readonly Place[] {
  const { year } = w2;
  const lines = stateWages(w2);
  const jobs = jobsOfW2(w2, records);
  const homes = residencyIn(year, records.addresses);
  if (jobs.length === 0)
    return homes.some(({ state = "" }) => lines.has(state))
      ? homes.flatMap(({ state, from, to }) => (state ? [{ live: state, work: state, from, to }] : []))
      : [];
  return workIn(year, records.addresses, jobs).flatMap(({ live, work: told, from, to, openSince }) => {
    const work = openSince && live && lines.has(live) ? live : told;
    return work ? [{ live, work, from, to }] : [];
  });
}

/**
 * What the W-2 says was earned in each state (box 16), where it says so. A state can stand there once for each of its
 * cities, every time with all wages.
 */
export function stateWages(w2: W2): ByState {
  const found = new Map<string, number>();
  for (const { state: typed, wages } of w2.states) {
    const state = stateCode(typed);
    if (state && wages !== undefined) found.set(state, Math.min((found.get(state) ?? 0) + wages, w2.wages));
  }
  return found;
}

/**
 * The same, unless it leaves out a state in which the work was done: employers go on withholding for the one that was
 * left. One state can have what the others leave, or a W-2 of its own.
 */
export function linesOf(w2: W2, places: readonly Place[], records: WorkRecords): ByState | undefined {
  const lines = stateWages(w2);
  // Without a timeline, the W-2s of a year tell that the job changed with a move.
  const isUnknown = (it: W2) => it.year === w2.year && jobsOfW2(it, records).length === 0;
  const ofOthers = records.w2s.filter(isUnknown(w2) ? isUnknown : isFromSame(w2)).map(stateWages);
  const isTold = (state: string) => lines.has(state) || ofOthers.some((it) => it.size === 1 && it.has(state));
  const [missing, ...more] = new Set(places.map(({ work }) => work).filter((state) => !isTold(state)));
  if (lines.size === 0 || more.length > 0) return undefined;
  if (missing === undefined) return lines;
  const rest = w2.wages - sum(lines.values(), (wages) => wages);
  return rest > w2.wages / 50 ? new Map([...lines, [missing, rest]]) : undefined;
}

/** Whether another W-2 of the year is from the same employer. */
export const isFromSame =
  ({ year, employer }: W2) =>
  (it: W2): boolean =>
    it.year === year && employerKey(it.employer) === employerKey(employer);
