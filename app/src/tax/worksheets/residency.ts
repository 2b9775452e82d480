import { rising, sorted } from "platform";
import type { TaxAddress, Workplace } from "../../models/index.ts";
import { earliest, isAfter, latest } from "../days.ts";
import { stateCode } from "../state_code.ts";
import type { SplitSpan, StateSpan } from "./state_spans.ts";

/** The states lived in during a year, in runs that cover all its days. An address holds until the next one. */
export function residencyIn(year: number, addresses: readonly TaxAddress[]): readonly StateSpan[] {
  return spansOf(
    year,
    addresses.map(({ state, from }) => ({ state, from })),
  );
}

/** The states worked in during a year, in runs that cover all its days. */
export function workIn(year: number, workplaces: readonly Workplace[]): readonly StateSpan[] {
  return spansOf(year, workplaces);
}

/** States whose law leaves the wages of people from elsewhere alone. */
const exemptWorkStates = new Set(["DC"]);

/** The runs of days on which somebody lived in one state and worked in another. */
export function splitsIn(
  year: number,
  addresses: readonly TaxAddress[],
  workplaces: readonly Workplace[],
): readonly SplitSpan[] {
  const jobs = workIn(year, workplaces);
  return residencyIn(year, addresses).flatMap((home) =>
    jobs.flatMap((job) => {
      const from = latest(home.from, job.from);
      const to = earliest(home.to, job.to);
      if (!home.state || !job.state || home.state === job.state || isAfter(from, to)) return [];
      return [
        { live: home.state, work: job.state, from, to, workStateExempt: exemptWorkStates.has(job.state) },
      ];
    }),
  );
}

interface Stay {
  readonly state: string;
  readonly from: Temporal.PlainDate;
  readonly until?: Temporal.PlainDate | undefined;
}

/** Who started last has all days from then on, and leaves them empty after the end. */
function spansOf(year: number, stays: readonly Stay[]): readonly StateSpan[] {
  const first = Temporal.PlainDate.from({ year, month: 1, day: 1 });
  const states = new Array<string | undefined>(first.daysInYear).fill(undefined);
  const placeOf = (day: Temporal.PlainDate) => Math.max(0, first.until(day).days);
  for (const { state, from, until } of sorted(
    stays,
    rising((stay) => stay.from.toString()),
  )) {
    states.fill(stateCode(state), placeOf(from));
    if (until) states.fill(undefined, placeOf(until.add({ days: 1 })));
  }
  return runsOf(states).map(({ state, start, days }) => ({
    state,
    from: first.add({ days: start }),
    to: first.add({ days: start + days - 1 }),
    days,
  }));
}

function runsOf(states: readonly (string | undefined)[]) {
  const starts = [...states.keys()].filter((i) => i === 0 || states[i] !== states[i - 1]);
  return starts.map((start, i) => ({
    state: states[start],
    start,
    days: (starts[i + 1] ?? states.length) - start,
  }));
}
