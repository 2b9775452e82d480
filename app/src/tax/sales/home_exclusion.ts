import { sum } from "platform";
import { earliest, latest } from "../days.ts";

type Day = Temporal.PlainDate;

/** A time for which a property was its seller's main home, from the first to the last day. */
export interface LivedPeriod {
  readonly from: Day;
  readonly to: Day;
}

/** What tells how much of a gain was that on a main home. */
export interface HeldHome {
  readonly acquired: Day;
  readonly sold: Day;
  readonly lived: readonly LivedPeriod[];
}

/** How much of a gain can be left untaxed: none, a part or all of it. */
export interface HomeShare {
  readonly share: number;
  /** Why it isn't all. */
  readonly note: string | undefined;
}

/** Two years of the last five have to be lived there, and owned. */
const neededDays = 730;

/** Times before it that were spent elsewhere don't count against anybody. */
const countedFrom = Temporal.PlainDate.from("2009-01-01");

export function homeShare(home: HeldHome): HomeShare {
  const { acquired, sold, lived } = home;
  if (lived.length === 0) return { share: 0, note: undefined };
  const window = { from: fiveYearsBefore(sold), to: sold };
  const owned = daysWithin({ from: acquired, to: sold }, window);
  if (owned < neededDays || sum(stays(home), (stay) => daysWithin(stay, window)) < neededDays) {
    return {
      share: 0,
      note: "Not owned and lived in for two of the five years before the sale, so no exclusion",
    };
  }
  const away = daysAwayBeforeLast(home);
  const share = away > 0 ? 1 - away / acquired.until(sold).days : 1;
  const percent = (share * 100).toFixed(1);
  const note = `${percent}% of the gain qualifies: time it was not your home before you last lived there does not`;
  return { share, note: away > 0 ? note : undefined };
}

/** Days of ownership on which the seller lived elsewhere, and came back later. */
function daysAwayBeforeLast(home: HeldHome): number {
  const all = stays(home);
  const span = { from: latest(home.acquired, countedFrom), to: all.map(({ to }) => to).reduce(latest) };
  return daysWithin(span, span) - sum(all, (stay) => daysWithin(stay, span));
}

/** Like `lived`, but each with the day after its last one, which the sale itself can't be followed by. */
function stays({ lived, sold }: HeldHome): readonly LivedPeriod[] {
  return lived.map(({ from, to }) => ({ from, to: earliest(to.add({ days: 1 }), sold) }));
}

/** The days of a time that lie in another; the ends of both are no part of them. */
function daysWithin(time: LivedPeriod, window: LivedPeriod): number {
  return Math.max(0, latest(time.from, window.from).until(earliest(time.to, window.to)).days);
}

/** A leap day has no counterpart, and so its five years begin on 1 March. */
function fiveYearsBefore(day: Day): Day {
  const before = day.subtract({ years: 5 });
  return before.day === day.day ? before : before.add({ days: 1 });
}
