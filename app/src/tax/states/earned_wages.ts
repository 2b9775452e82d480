import { sum } from "platform";
import { moveKey, type W2 } from "../../models/index.ts";
import { exact } from "../rounding.ts";
import { stateCode } from "../state_code.ts";
import { employerKey } from "../worksheets/employer_key.ts";
import { type Job, jobAcross, jobsIn } from "../worksheets/jobs.ts";
import { movesIn } from "../worksheets/moves.ts";
import { leavesWages, residencyIn, splitsIn } from "../worksheets/residency.ts";
import { wagesBeforeMove } from "../worksheets/wages_before_move.ts";
import type { StateFacts } from "./state_facts.ts";
import { wageCurve } from "./wage_curve.ts";

/** Wages earned while living in a state. */
interface LivedWages {
  readonly live: string | undefined;
  readonly amount: number;
}

/** Those among them for work in another state that taxes them. */
interface AwayWages extends LivedWages {
  readonly work: string;
}

/** Where the year's wages were earned. */
export interface EarnedWages {
  readonly lived: readonly LivedWages[];
  readonly away: readonly AwayWages[];
  /** What they are cut by at a move, for people. */
  readonly method: string;
}

type Known = readonly { readonly day: string; readonly wages: number }[];

/** Each W-2 is looked at alone, as two people, or two jobs of one, may work in different states at the same time. */
export function earnedWages(facts: StateFacts): EarnedWages {
  const found = facts.w2s.map((w2) => wagesOf(w2, facts));
  const withoutKnown = facts.paydays.length > 0 ? "by paycheck dates" : "by days";
  return {
    lived: found.flatMap(({ lived }) => lived),
    away: found.flatMap(({ away }) => away),
    method: found.find(({ method }) => method)?.method ?? withoutKnown,
  };
}

function wagesOf(w2: W2, facts: StateFacts) {
  const { year, addresses, paydays } = facts;
  const jobs = jobsBehind(w2, facts);
  const boxes = boxesOf(w2);
  const splits = splitsIn(year, addresses, jobs);
  const homes = residencyIn(year, addresses);
  const commuted = splits.some(({ work }) => homes.some(({ state }) => state === work));
  const boxed = commuted ? undefined : knownFromBoxes(w2, facts, boxes);
  const known = boxed ?? knownFromPaystubs(w2, facts);

  const within = wageCurve({ year, wages: w2.wages, known, worked: daysOf(jobs, year), paydays });
  const lived = homes.map((home) => ({ live: home.state, amount: within(home) }));
  const byJobs = splits.map((split) => ({ live: split.live, work: split.work, amount: within(split) }));
  const fromBoxes = known.length > 0 ? "from your paystub at the move" : undefined;
  return {
    lived,
    away: awayWages(lived, byJobs, boxes),
    method: boxed ? "by the state wages on your W-2" : fromBoxes,
  };
}

/** The employer's jobs. Where its name differs from that of the job, those that belong to no other W-2. */
function jobsBehind(w2: W2, { year, jobs, w2s }: StateFacts): readonly Job[] {
  const ofYear = jobsIn(year, jobs);
  const isFrom = (from: W2) => (job: Job) => employerKey(job.employer) === employerKey(from.employer);
  const theirs = ofYear.filter(isFrom(w2));
  return theirs.length > 0 ? theirs : ofYear.filter((job) => !w2s.some((other) => isFrom(other)(job)));
}

function daysOf(jobs: readonly Job[], year: number) {
  const last = Temporal.PlainDate.from({ year, month: 12, day: 31 });
  return jobs.map(({ from, until }) => ({ from, to: until ?? last }));
}

/** The state wages of the W-2 (box 16), by state. */
function boxesOf({ states }: W2): ReadonlyMap<string, number> {
  const boxes = new Map<string, number>();
  for (const { state: typed, wages } of states) {
    const state = stateCode(typed);
    if (state && wages !== undefined) boxes.set(state, (boxes.get(state) ?? 0) + wages);
  }
  return boxes;
}

/** The state wages tell those before a move when at most one of the states lived in has none. */
function knownFromBoxes(
  { wages }: W2,
  { year, addresses }: StateFacts,
  boxes: ReadonlyMap<string, number>,
): Known | undefined {
  const homes = residencyIn(year, addresses);
  const states = new Set(homes.map(({ state }) => state));
  const boxOf = (state: string | undefined) => (state === undefined ? undefined : boxes.get(state));
  const withoutBox = homes.filter(({ state }) => boxOf(state) === undefined).length;
  const inBoxes = sum(states, boxOf);
  const isClear = states.size === homes.length && withoutBox <= 1 && withoutBox < homes.length;
  if (homes.length < 2 || !isClear || inBoxes > wages + 1) return undefined;
  const earned = homes.map(({ state }) => boxOf(state) ?? wages - inBoxes);
  return homes.slice(1).map(({ from }, i) => ({
    day: moveKey(from),
    wages: sum(earned.slice(0, i + 1), (amount) => amount),
  }));
}

function knownFromPaystubs(w2: W2, { year, addresses, jobs, payStubs }: StateFacts): Known {
  return movesIn(year, addresses).flatMap(({ date }) => {
    if (jobAcross(jobs, w2.employer, date) !== undefined) return [];
    const before = wagesBeforeMove(w2.employer, date, payStubs, { w2 });
    if (before === undefined) return [];
    return [{ day: moveKey(date), wages: Math.min(Math.max(before, 0), w2.wages) }];
  });
}

/** What the W-2 has of a state counts as it stands, whatever the jobs say of the days worked there. */
function awayWages(
  lived: readonly LivedWages[],
  byJobs: readonly AwayWages[],
  boxes: ReadonlyMap<string, number>,
): readonly AwayWages[] {
  const states = new Set([...byJobs.map(({ work }) => work), ...boxes.keys()]);
  const found = [...states].flatMap((work) => {
    const worked = byJobs.filter((it) => it.work === work);
    const box = boxes.get(work);
    if (box === undefined) return worked;
    const atHome = sum(lived, ({ live, amount }) => (live === work ? amount : 0));
    const away = Math.max(0, exact(box - atHome));
    const elsewhere = lived.filter(({ live }) => live !== work).map((it) => ({ ...it, work }));
    const like = sum(worked, amountOf) > 0 ? worked : elsewhere;
    const all = sum(like, amountOf);
    return like.map((it) => ({ ...it, amount: all > 0 ? (it.amount * away) / all : 0 }));
  });
  return found.filter(({ live, work, amount }) => amount > 0 && !(live && leavesWages(work, live)));
}

const amountOf = ({ amount }: LivedWages) => amount;
