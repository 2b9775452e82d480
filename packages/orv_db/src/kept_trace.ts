import { isSame } from "./model/merge.ts";
import type { OpType } from "./model/op.ts";
import { type JsonObject, typeKey } from "./model/record.ts";
import { beside, changedBy, completed, updated } from "./model/update.ts";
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
      if (type === "update") return beside(record, payload);
      const becomesIt = (payload: JsonObject) =>
        isSame(
          recordOf([{ ...trace[i]!, type: "overwrite", payload }, ...trace.slice(i + 1)], updated),
          record,
        );
      return becomesIt(payload) && becomesIt(record) ? undefined : payload;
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
    const whole = type === "update" ? completed(payload, record) : payload;
    return { lamport, device: writers[writer]!, id, type, payload: whole };
  });

/** The trace as the releases before read it: they take each field whole, and so get it as it is by now. */
export function traceForEarlier(trace: Trace, record: JsonObject): Trace {
  const told = new Set([typeKey]);
  const newestCreate = trace.findLastIndex(({ type }) => type === "create");
  const payloadOf = ({ type, payload }: Change, i: number) => {
    if (i === newestCreate) return record;
    if (type === "create") return undefined; // the newest one is enough to stand in reserve
    const keys = Object.keys(type === "update" ? changedBy(payload) : record).filter((key) => !told.has(key));
    for (const key of keys) told.add(key);
    const fields = Object.fromEntries(keys.map((key) => [key, record[key] ?? null]));
    return type === "update" ? fields : { [typeKey]: record[typeKey], ...fields };
  };
  const changes: Change[] = [];
  for (let i = trace.length - 1; i >= 0; i--) {
    const { lamport, device, id, type } = trace[i]!;
    const payload = payloadOf(trace[i]!, i);
    if (payload && Object.keys(payload).length > 0) changes.unshift({ lamport, device, id, type, payload });
  }
  return changes;
}
