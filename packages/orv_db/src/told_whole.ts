import { groupBy } from "platform";
import { hasSameParts } from "./model/changed.ts";
import type { DraftOp, Op } from "./model/op.ts";
import { changedBy, partsChangedBy, tellingWhole } from "./model/update.ts";
import type { Replica } from "./replica.ts";
import { toldSingly } from "./snapshot.ts";

/**
 * What the releases before this one would miss of what others have sent, as they take each field whole. Where two devices
 * have changed parts of one field without knowing of each other, they have only what the later one wrote. And what comes
 * late stays out of a record that they have from a snapshot. So whoever hears of both tells them what the field has become.
 */
export function* toldWhole({ records, lamport }: Replica, news: readonly Op[]): Iterable<DraftOp> {
  for (const [route, ops] of groupBy(news, (op) => op.route)) {
    const trace = records.stored.get(route) ?? [];
    const record = trace.length > 1 && records.shown.has(route) && records.at(route);
    if (!record) continue;
    const newest = trace.at(-1)!;
    const late = lamport - newest.lamport < toldSingly || ops.some((op) => op === newest) ? [] : ops;
    const fields = new Set([
      ...trace.flatMap(({ payload }) => partsChangedBy(payload)),
      ...late.flatMap(({ type, payload }) => (type === "update" ? Object.keys(changedBy(payload)) : [])),
    ]);
    for (const field of fields) {
      const last = trace.findLast(({ type, payload }) => type === "update" && field in payload);
      if (last && (late.some((op) => op === last) || !hasSameParts(last.payload[field], record[field])))
        yield { type: "update", route, payload: tellingWhole(field, record[field]) };
    }
  }
}
