import { groupBy } from "platform";
import { deviceOf } from "./lease/device_file.ts";
import { type Change, compareStamps, type DraftOp, deletedAt, type Op, split } from "./model/op.ts";
import type { JsonObject } from "./model/record.ts";
import type { Records } from "./records.ts";
import { recordOf, type Trace } from "./trace.ts";

/**
 * Records that this device has deleted, and into which somebody has typed without knowing: later, or at any time when the
 * deletion only took back what was begun here. In the order of the operations the deletion may still be the later one. Only
 * this device can tell that it hadn't heard of what was typed, so it is the one that puts that back.
 */
export function* broughtBack(records: Records, news: readonly Op[], device: string): Iterable<DraftOp> {
  for (const [route, ops] of groupBy(news, (op) => op.route)) {
    const trace = records.stored.get(route) ?? [];
    const [deletion, ...later] = trace;
    if (deletion?.type !== "delete" || deviceOf(deletion.device) !== deviceOf(device)) continue;
    const at = deletedAt(deletion);
    if (at === undefined || ops.some((op) => compareStamps(op, deletion) === 0)) continue;
    const since = ops.filter(({ timestamp }) => timestamp > at);
    if (at !== "" && !since.some(({ ifNone }) => ifNone)) continue;
    const isGone = (op: Op) =>
      since.some(({ type, device, id }) => type === "delete" && device === op.device && id >= op.id);
    const left = since.filter((op) => !isGone(op)).toSorted(compareStamps);
    // What is here by now may stand in no change that is left, and what was changed here since holds in the end.
    const known = recordOf(later);
    const wanted = recordOf([...left.flatMap(split), ...later], withPutBack(records, known, trace, device));
    const now = records.at(route);
    yield* records.leaving(route, now && known ? records.merge(now, known, wanted) : (now ?? wanted));
  }
}

/**
 * The record with what this device has put back before: that alone does nothing where somebody else's typing has brought the
 * record back earlier in the order.
 */
function withPutBack(
  records: Records,
  known: JsonObject | undefined,
  [deletion, ...later]: Trace,
  device: string,
) {
  const before = deletion?.payload.record as JsonObject | undefined;
  const isOwn = (it: Change) => it.type === "create" && deviceOf(it.device) === deviceOf(device);
  const putBack = later.find(isOwn)?.payload;
  return known && before && putBack ? records.merge(known, before, putBack) : known;
}
