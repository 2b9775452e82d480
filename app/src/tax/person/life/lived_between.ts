import type { PersonalHome } from "../../../models/index.ts";

type Day = Temporal.PlainDate;

/** One of the homes, or a place that was none of them. */
export type Place = Pick<PersonalHome, "id"> | "notMine";

/**
 * The homes that change once it is told from where one moved on a day. As far as is known, one had lived there since the
 * move before: moves can be entered in any order.
 */
export const movedOutOf = (
  place: Place,
  move: Day,
  homes: readonly PersonalHome[],
  moves: readonly Day[],
): readonly PersonalHome[] => {
  const before = { from: neighbors(move, moves).last, until: move.subtract({ days: 1 }) };
  return changed(homes, (home) => {
    if (isAfter(home.firstDay, before.until)) return home;
    const isLeft = isSame(home, place);
    const then = home.livedInOver(before, isLeft);
    return isLeft ? then.livedInOver(spanFrom(move, moves), false) : then;
  });
};

/** The homes that change once it is told where one has lived since a move, up to the next one. */
export const movedInto = (
  place: Place,
  move: Day,
  homes: readonly PersonalHome[],
  moves: readonly Day[],
): readonly PersonalHome[] => {
  const after = spanFrom(move, moves);
  return changed(homes, (home) => {
    if (isSame(home, place)) return home.livedInOver(after, true);
    // One that was got later, or nobody knows when, may have been moved into without a word.
    const start = home.firstDay;
    const isKnown = after.until ? !isAfter(start, after.until) : start && !isAfter(start, move);
    return isKnown ? home.livedInOver(after, false) : home;
  });
};

const isAfter = (one: Day | undefined, other: Day) =>
  one !== undefined && Temporal.PlainDate.compare(one, other) > 0;

const isSame = (home: PersonalHome, place: Place) => place !== "notMine" && place.id === home.id;

function neighbors(move: Day, moves: readonly Day[]) {
  const sorted = moves.toSorted(Temporal.PlainDate.compare);
  return {
    last: sorted.findLast((day) => Temporal.PlainDate.compare(day, move) < 0),
    next: sorted.find((day) => Temporal.PlainDate.compare(day, move) > 0),
  };
}

const spanFrom = (move: Day, moves: readonly Day[]) => ({
  from: move,
  until: neighbors(move, moves).next?.subtract({ days: 1 }),
});

function changed(homes: readonly PersonalHome[], change: (home: PersonalHome) => PersonalHome) {
  return homes.flatMap((home) => {
    const after = change(home);
    return JSON.stringify(after.toJson()) === JSON.stringify(home.toJson()) ? [] : [after];
  });
}
