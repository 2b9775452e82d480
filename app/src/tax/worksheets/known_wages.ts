import { sum } from "platform";
import { figure, moveKey, type PayStub, type TaxAddress, type W2 } from "../../models/index.ts";
import { stateCode } from "../state_code.ts";
import { type Job, jobAcross, jobsOfW2 } from "./jobs.ts";
import { atMoves, movesIn } from "./moves.ts";
import { residencyIn, splitsIn } from "./residency.ts";
import { wagesBeforeMove } from "./wages_before_move.ts";

/** What tells how much of a W-2 was earned before a move, the surest first. */
export const WageSource = {
  w2: { label: "by the state wages on your W-2" },
  jobs: { label: "by the dates of your jobs" },
  typed: { label: "as typed for the move" },
  paystub: { label: "from your paystub at the move" },
  paychecks: { label: "by paycheck dates, an estimate" },
  days: { label: "by days" },
} as const;
export type WageSource = keyof typeof WageSource;

/** Of several sources, the one on which the whole depends. */
export const leastSure = (sources: readonly WageSource[]): WageSource | undefined =>
  (Object.keys(WageSource) as WageSource[]).findLast((source) => sources.includes(source));

/** The wages of a W-2 before a day, which is written like 2026-03-05. */
export interface WagesBefore {
  readonly day: string;
  readonly wages: number;
  readonly source: WageSource;
}

export interface WageRecords {
  readonly addresses: readonly TaxAddress[];
  readonly jobs: readonly Job[];
  /** With all of the W-2's year. */
  readonly w2s: readonly W2[];
  readonly payStubs: readonly PayStub[];
}

/** The wages of a W-2 before those of its year's moves for which the records tell them, in order. */
export function knownWages(w2: W2, records: WageRecords): readonly WagesBefore[] {
  const byState = fromStateWages(w2, records) ?? [];
  const leftOut = stateLeftOut(w2, records);
  if (byState.length > 0 && !leftOut) return byState;
  const known = fromJobsAndPaystubs(w2, records);
  return known.length === 0 && leftOut && hasJobForEach(w2, leftOut, records) ? byState : known;
}

/**
 * A state lived in of which a W-2 says nothing, while it has all wages elsewhere: the job may have ended with a move,
 * or the employer have gone on withholding for the state that was left.
 */
function stateLeftOut(w2: W2, { addresses }: WageRecords): string | undefined {
  const boxes = stateWages(w2);
  if (sum(boxes.values(), (amount) => amount) < w2.wages - 1) return undefined;
  return residencyIn(w2.year, addresses).find(({ state }) => state && !boxes.has(state))?.state;
}

/** Whether each W-2 that leaves a state out has one beside it from there: then the jobs changed with the move. */
function hasJobForEach({ year }: W2, state: string, { w2s }: WageRecords): boolean {
  const boxes = w2s.filter((w2) => w2.year === year).map(stateWages);
  const there = boxes.filter((it) => it.has(state)).length;
  return there >= boxes.length - there;
}

/**
 * What the W-2 says was earned in each state (box 16), where it says so. A state can stand there once for each of its
 * cities, every time with all wages.
 */
export function stateWages(w2: W2): ReadonlyMap<string, number> {
  const found = new Map<string, number>();
  for (const { state: typed, wages } of w2.states) {
    const state = stateCode(typed);
    if (state && wages !== undefined) found.set(state, Math.min((found.get(state) ?? 0) + wages, w2.wages));
  }
  return found;
}

/**
 * The state wages tell those before a move where each state was lived in once, and at most one has none. One doesn't
 * when the job was in one of these states while its holder lived in another: then it can have more than was earned
 * at home.
 */
function fromStateWages(w2: W2, records: WageRecords): readonly WagesBefore[] | undefined {
  const { year, wages } = w2;
  const homes = residencyIn(year, records.addresses);
  const states = new Set(homes.map(({ state }) => state));
  const boxes = stateWages(w2);
  const boxOf = (state: string | undefined) => (state === undefined ? undefined : boxes.get(state));
  const inBoxes = sum(states, boxOf);
  const withoutBox = homes.filter(({ state }) => boxOf(state) === undefined).length;
  const isClear = states.size === homes.length && withoutBox <= 1 && inBoxes <= wages + 1;
  if (homes.length < 2 || withoutBox === homes.length || !isClear) return undefined;
  const splits = withoutBox > 0 ? splitsIn(year, records.addresses, jobsOfW2(w2, records)) : [];
  if (splits.some(({ work }) => states.has(work))) return undefined;

  const earned = homes.map(({ state }) => boxOf(state) ?? wages - inBoxes);
  return homes.slice(1).map(({ from }, i) => ({
    day: moveKey(from),
    wages: sum(earned.slice(0, i + 1), (amount) => amount),
    source: "w2",
  }));
}

function fromJobsAndPaystubs(w2: W2, { addresses, jobs, payStubs }: WageRecords): readonly WagesBefore[] {
  const moves = movesIn(w2.year, addresses);
  const typedBefore = atMoves(w2.wagesBeforeMove, moves);
  let least = 0; // what was earned before a move counts before the next one, too
  return moves.flatMap(({ date }): readonly WagesBefore[] => {
    const day = moveKey(date);
    const allBefore = jobAcross(jobs, w2.employer, date);
    if (allBefore !== undefined) return [{ day, wages: allBefore ? w2.wages : 0, source: "jobs" }];
    const typed = figure(typedBefore, day);
    const paid = typed ?? wagesBeforeMove(w2.employer, date, payStubs);
    if (paid === undefined) return [];
    const source = typed === undefined ? "paystub" : "typed";
    least = Math.min(Math.max(paid, least), w2.wages);
    return [{ day, wages: least, source }];
  });
}
