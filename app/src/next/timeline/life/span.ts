import { value } from "../../../models/index.ts";

type Day = Temporal.PlainDate;

const compare = Temporal.PlainDate.compare;

/** From its first day until a day that is no longer part of it. */
export class Span extends value<{
  start: Day;
  /** Undefined while it lasts. */
  end: Day | undefined;
}>() {
  contains(day: Day): boolean {
    return compare(day, this.start) >= 0 && (!this.end || compare(day, this.end) < 0);
  }
}
