import type { Op } from "./model/op.ts";
import type { JsonObject } from "./model/record.ts";

/** What one operation did to the record at its route; undefined where there was or is none. */
export interface RouteChange {
  readonly op: Op;
  readonly before: JsonObject | undefined;
  readonly after: JsonObject | undefined;
}

/** What is undone together, in the order in which it was done. Its id is that of its first operation. */
export type UndoStep = RouteChange[];

const limit = 100;

/** The user's latest steps, the newest last. */
export class UndoSteps {
  #steps: UndoStep[] = [];

  get isEmpty(): boolean {
    return this.#steps.length === 0;
  }

  push(step: UndoStep): void {
    if (step.length > 0) this.#steps = [...this.#steps, step].slice(-limit);
  }

  /** Takes out the step with this id, or the newest one. */
  take(id?: number): UndoStep | undefined {
    const step = id === undefined ? this.#steps.at(-1) : this.#steps.find((other) => other[0]!.op.id === id);
    this.#steps = this.#steps.filter((other) => other !== step);
    return step;
  }

  /** What was taken out couldn't be undone, so it can be tried again; in its place among the others. */
  putBack(step: UndoStep): void {
    if (step.length === 0 || this.#steps.includes(step)) return;
    const lastId = (one: UndoStep) => one.at(-1)!.op.id;
    this.#steps = [...this.#steps, step].sort((a, b) => lastId(a) - lastId(b));
  }

  /** Somebody else has changed these records: going back would take that away from them. */
  forget(routes: ReadonlySet<string>): void {
    this.#steps = this.#steps.filter((step) => !step.some(({ op }) => routes.has(op.route)));
  }

  /** The change has failed, so there is nothing to undo. */
  remove(change: RouteChange, step: UndoStep): void {
    step.splice(step.indexOf(change), 1);
    this.#steps = this.#steps.filter((other) => other.length > 0);
  }
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/**
 * The record as it is now without the change. What came later stays: a field that was changed again, and
 * a record that has been made anew or has gone since.
 */
export function withoutChange(
  { before, after }: Pick<RouteChange, "before" | "after">,
  now: JsonObject | undefined,
): JsonObject | undefined {
  if (isSame(now, after)) return before;
  if (!before || !after || !now) return now;
  const keys = Object.keys({ ...before, ...after });
  const own = keys.filter((key) => !isSame(before[key], after[key]) && isSame(now[key], after[key]));
  return { ...now, ...Object.fromEntries(own.map((key) => [key, before[key] ?? null])) };
}
