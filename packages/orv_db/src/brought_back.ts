import { groupBy } from "platform";
import { deviceOf } from "./lease/device_file.ts";
import { type DraftOp, isBroughtAlong, type Op } from "./model/op.ts";
import type { Records } from "./records.ts";
import { recordOf, withChanges } from "./trace.ts";

/**
 * Records that this device has deleted, and into which somebody has typed afterwards without knowing. In the order of the
 * operations the deletion may still be the later one. Only this device can tell that it hadn't heard of what was typed, so
 * it is the one that puts the record back.
 */
export function* broughtBack(records: Records, news: readonly Op[], device: string): Iterable<DraftOp> {
  for (const [route, ops] of groupBy(news, (op) => op.route)) {
    // A snapshot doesn't tell when something was deleted.
    const deletion = records.stored.get(route)?.[0] as Partial<Op> | undefined;
    if (deletion?.type !== "delete" || !deletion.timestamp || records.at(route)) continue;
    if (deviceOf(deletion.device!) !== deviceOf(device) || ops.some((op) => op === deletion)) continue;
    const since = ops.filter((op) => op.timestamp > deletion.timestamp!);
    const payload =
      since.some((op, i) => isBroughtAlong(op, since[i + 1])) && recordOf(withChanges([], since));
    if (payload) yield { type: "create", route, payload };
  }
}
