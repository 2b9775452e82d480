import { compareStamps, type DraftOp, type Stamp } from "./model/op.ts";
import type { JsonObject } from "./model/record.ts";

/** What remains to be known of an operation on a route. */
export type Change = Stamp & Pick<DraftOp, "type" | "payload">;

/**
 * The operations on one route that still matter, in their order: the newest one that replaces or removes
 * the record, then those that built on it. It comes out the same in whatever order they arrive, and as
 * nearly all operations overwrite or delete, there is nearly always exactly one.
 */
export type Trace = readonly Change[];

const replaces = ({ type }: Change) => type === "overwrite" || type === "delete";

/** The trace with one more operation; the same object when that one no longer matters or is there already. */
export function withChange(trace: Trace | undefined, change: Change): Trace {
  if (!trace) return [change];
  const first = trace[0]!;
  const order = compareStamps(change, first);
  if (order > 0 && replaces(change) && trace.length === 1) return [change];
  if (order === 0 || (order < 0 && replaces(first))) return trace;
  const at = trace.findIndex((other) => compareStamps(change, other) <= 0);
  if (at >= 0 && compareStamps(change, trace[at]!) === 0) return trace;
  const [before, after] = at < 0 ? [trace, []] : [trace.slice(0, at), trace.slice(at)];
  return replaces(change) ? [change, ...after] : [...before, change, ...after];
}

/** The record that the operations leave; undefined when there is none. */
export function recordOf(trace: Trace = []): JsonObject | undefined {
  let record: JsonObject | undefined;
  for (const { type, payload } of trace) {
    if (type === "overwrite") record = payload;
    else if (type === "delete") record = undefined;
    else if (type === "create") record ??= payload;
    else if (record) record = { ...record, ...payload };
  }
  return record;
}
