import { type LifeEvent, value } from "../../../models/index.ts";
import { dayOrder } from "./day_order.ts";
import { Span } from "./span.ts";

/** Living somewhere, from the move there until the next one. */
export class Stay extends value<{
  move: LifeEvent;
  span: Span;
  /** What ended it before the next move: an owned home was sold, or became something else. */
  endedBy: LifeEvent | undefined;
}>() {}

/** One stay for each move. `about` gives what refers to an event, in order of time. */
export function staysOf(
  moves: readonly LifeEvent[],
  about: (id: string | undefined) => readonly LifeEvent[],
): Stay[] {
  return moves.map((move, index) => {
    const next = moves[index + 1]?.date;
    const isDuring = ({ date }: LifeEvent) =>
      dayOrder(date) > dayOrder(move.date) && (!next || dayOrder(date) < dayOrder(next));
    const endedBy =
      move.tenure === "owned"
        ? about(move.subjectId).find(
            (event) => (event.kind === "converted" || event.kind === "relinquished") && isDuring(event),
          )
        : undefined;
    return new Stay({ move, span: new Span({ start: move.date, end: endedBy?.date ?? next }), endedBy });
  });
}

/** The times without a home on the timeline. A home that was left by moving leaves none. */
export const gapsBetween = (stays: readonly Stay[]): Span[] =>
  stays.flatMap(({ endedBy }, index) =>
    endedBy ? new Span({ start: endedBy.date, end: stays[index + 1]?.move.date }) : [],
  );
