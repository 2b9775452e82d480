import { isSame } from "./model/merge.ts";
import type { OpType } from "./model/op.ts";
import { type JsonObject, typeKey } from "./model/record.ts";
import { changedBy, updated, withoutRest } from "./model/update.ts";
import { type Change, recordOf, type Trace } from "./trace.ts";

/**
 * A change as a snapshot keeps it beside the record: who wrote it, and what of it the record doesn't tell. So a record that
 * is edited for years isn't kept many times.
 */
export type KeptChange = readonly [
  writer: number,
  lamport: number,
  id: number,
  type: OpType,
  payload?: JsonObject,
];

const kept = new WeakMap<Trace, readonly (JsonObject | undefined)[]>();

/** What the record doesn't tell of each change: it may stand for whatever record lies below the later ones. */
function restOf(trace: Trace, record: JsonObject): readonly (JsonObject | undefined)[] {
  let rest = kept.get(trace);
  if (!rest) {
    rest = trace.map(({ type, payload }, i) => {
      if (type === "update") return withoutRest(payload);
      const since: Trace = [{ ...trace[i]!, type: "overwrite" }, ...trace.slice(i + 1)];
      return isSame(recordOf(since, updated), record) ? undefined : payload;
    });
    kept.set(trace, rest);
  }
  return rest;
}

export function keptChanges(
  trace: Trace,
  record: JsonObject,
  indexOf: (writer: string) => number,
): readonly KeptChange[] {
  const rest = restOf(trace, record);
  return trace.map(({ device, lamport, id, type }, i) => {
    const stamp = [indexOf(device), lamport, id, type] as const;
    return rest[i] ? [...stamp, rest[i]] : stamp;
  });
}

export const readKept = (
  changes: readonly KeptChange[],
  record: JsonObject,
  writers: readonly string[],
): Trace =>
  changes.map(([writer, lamport, id, type, payload = record]) => {
    return { lamport, device: writers[writer]!, id, type, payload };
  });

/** The trace as the releases before read it: they take each field whole, and so get it as it is by now. */
export function traceForEarlier(trace: Trace, record: JsonObject): Trace {
  const told = new Set([typeKey]);
  const changes = trace.toReversed().flatMap(({ lamport, device, id, type, payload }, i): Change[] => {
    const isFirst = i === trace.length - 1;
    if (type !== "update" && !isFirst) return []; // stands in reserve
    const keys = Object.keys(isFirst ? record : changedBy(payload)).filter((key) => !told.has(key));
    for (const key of keys) told.add(key);
    const fields = Object.fromEntries(keys.map((key) => [key, record[key] ?? null]));
    const left = isFirst ? { [typeKey]: record[typeKey], ...fields } : fields;
    return keys.length > 0 || isFirst ? [{ lamport, device, id, type, payload: left }] : [];
  });
  return changes.toReversed();
}
