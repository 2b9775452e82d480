import { hasSameParts } from "./model/changed.ts";
import type { DraftOp } from "./model/op.ts";
import { partsChangedBy, tellingWhole } from "./model/update.ts";
import type { Records } from "./records.ts";

/**
 * Where two devices have changed parts of one field without knowing of each other, the releases before this one have only
 * what the later one wrote: they take each field whole. So whoever hears of both tells them what it has become.
 */
export function* toldWhole(records: Records, routes: ReadonlySet<string>): Iterable<DraftOp> {
  for (const route of routes) {
    const trace = records.stored.get(route) ?? [];
    const record = trace.length > 1 && records.shown.has(route) && records.at(route);
    if (!record) continue;
    for (const field of new Set(trace.flatMap(({ payload }) => partsChangedBy(payload)))) {
      const last = trace.findLast(({ type, payload }) => type === "update" && field in payload);
      if (last && !hasSameParts(last.payload[field], record[field]))
        yield { type: "update", route, payload: tellingWhole(field, record[field]) };
    }
  }
}
