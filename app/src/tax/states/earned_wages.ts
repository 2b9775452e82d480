import { sum } from "platform";
import type { W2 } from "../../models/index.ts";
import { exact } from "../rounding.ts";
import { jobsOfW2 } from "../worksheets/jobs.ts";
import { leastSure, stateWages, type WageSource } from "../worksheets/known_wages.ts";
import { leavesWages, residencyIn, splitsIn } from "../worksheets/residency.ts";
import { wageCurve } from "../worksheets/wage_curve.ts";
import type { StateFacts } from "./state_facts.ts";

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
  /** What they are cut by at a move: of several sources, the least sure. */
  readonly source: WageSource;
}

/** Each W-2 is looked at alone: two people, or one with two jobs, can work in two states at the same time. */
export function earnedWages(facts: StateFacts): EarnedWages {
  const found = facts.w2s.map((w2) => wagesOf(w2, facts));
  const sources = found.flatMap(({ atMoves }) => atMoves.map(({ source }) => source));
  return {
    lived: found.flatMap(({ lived }) => lived),
    away: found.flatMap(({ away }) => away),
    source: leastSure(sources) ?? "days",
  };
}

function wagesOf(w2: W2, facts: StateFacts) {
  const { year, addresses } = facts;
  const { within, atMoves } = wageCurve(w2, facts);
  const lived = residencyIn(year, addresses).map((home) => ({ live: home.state, amount: within(home) }));
  const byJobs = splitsIn(year, addresses, jobsOfW2(w2, facts)).map((split) => ({
    live: split.live,
    work: split.work,
    amount: within(split),
  }));
  return { lived, away: awayWages(lived, byJobs, stateWages(w2)), atMoves };
}

/** What the W-2 has of a state counts as it stands, whatever the jobs say of the days worked there. */
function awayWages(
  lived: readonly LivedWages[],
  byJobs: readonly AwayWages[],
  boxes: ReturnType<typeof stateWages>,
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
