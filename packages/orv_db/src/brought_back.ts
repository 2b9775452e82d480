import { groupBy } from "platform";
import { deviceOf } from "./lease/device_file.ts";
import { compareStamps, type DraftOp, deletedAt, type Op, split } from "./model/op.ts";
import type { Records } from "./records.ts";
import { recordOf } from "./trace.ts";

/**
 * Records that this device has deleted, and into which somebody has typed without knowing: later, or at any time when the
 * deletion only took back what was begun here. In the order of the operations the deletion may still be the later one. Only
 * this device can tell that it hadn't heard of what was typed, so it is the one that puts that back.
 */
export function* broughtBack(records: Records, news: readonly Op[], device: string): Iterable<DraftOp> {
  for (const [route, ops] of groupBy(news, (op) => op.route)) {
    const [deletion, ...later] = records.stored.get(route) ?? [];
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
    const wanted = recordOf([...left.flatMap(split), ...later], known);
    const now = records.at(route);
    yield* records.leaving(route, now && known ? records.merge(now, known, wanted) : (now ?? wanted));
  }
}
