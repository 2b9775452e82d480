import { areDecided, areParts, type Changed, isObject } from "./model/changed.ts";
import { isLamport, isNumbered, type Stamp } from "./model/op.ts";
import { type JsonObject, typeKey } from "./model/record.ts";
import { beside, changedBy, updateOf } from "./model/update.ts";
import { type Change, changesIn, leftOf, recordOf, type Trace } from "./trace.ts";

/**
 * What a change did: nothing more for one that replaced the record, -1 for one that removed it, 0 for one that put it where
 * none was, else what it changed, a single field by its name. Then what it has written that the record doesn't tell.
 */
type What = readonly [what?: -1 | 0 | string | Changed | null, besides?: JsonObject];

/** 0 is the record that the next change has brought along. */
type KeptChange = 0 | readonly [writer: number, lamport: number, id: number, ...What];

/**
 * The stamp of a record's newest change, as the releases before have it, too. When there are others, they follow, the
 * oldest first, and then what the newest did. So a record that is edited for years isn't kept many times.
 */
export type Stamps = readonly [lamport: number, id: number, before?: readonly KeptChange[], ...What];

const known = new WeakMap<Trace, readonly What[]>();

function whatOf(trace: Trace, record: JsonObject): readonly What[] {
  let all = known.get(trace);
  if (!all) {
    all = trace.map(({ type, payload }, i): What => {
      if (type === "delete") return [-1];
      const later = trace.slice(i + 1);
      if (type === "update") {
        const left = leftOf(payload, later);
        return withRest(left, beside(record, payload, left));
      }
      const rest = areDecided(payload, record, changesIn(later)) ? undefined : payload;
      return type === "create" ? withRest(0, rest) : rest ? [null, rest] : [];
    });
    known.set(trace, all);
  }
  return all;
}

function withRest(what: 0 | Changed, besides: JsonObject | undefined): What {
  if (besides) return [what, besides];
  const [field, ...others] = Object.entries(what);
  return [field?.[1] === 1 && others.length === 0 ? field[0] : what];
}

/** `indexOf` finds a writer in the list that the snapshot has of them. */
export function stampsOf(trace: Trace, record: JsonObject, indexOf: (writer: string) => number): Stamps {
  const all = whatOf(trace, record);
  const before = trace.slice(0, -1).map(({ device, lamport, id, type }, i): KeptChange => {
    const next = trace[i + 1]!;
    const isItsOwn = next.device === device && next.lamport === lamport && next.id === id + 1;
    return type === "create" && isItsOwn && all[i]!.length === 1
      ? 0
      : [indexOf(device), lamport, id, ...all[i]!];
  });
  const { lamport, id } = trace.at(-1)!;
  return [lamport, id, before, ...all.at(-1)!];
}

/** Undefined when they are damaged: the record then counts as written at once. */
export function readStamps(
  [lamport, id, before = [], ...what]: Stamps,
  device: string,
  record: JsonObject,
  writers: readonly string[],
): Trace | undefined {
  const isSound = (kept: KeptChange) => {
    if (kept === 0) return true;
    const [writer, lamport, id, ...what] = Array.isArray(kept) ? (kept as Exclude<KeptChange, 0>) : [];
    return typeof writers[writer!] === "string" && isLamport(lamport) && isNumbered(id) && isWhat(what);
  };
  if (!Array.isArray(before) || !before.every(isSound) || !isWhat(what)) return undefined;
  const changeOf = (stamp: Stamp, [what, besides]: What): Change => {
    if (what === undefined || what === null)
      return { ...stamp, type: "overwrite", payload: besides ?? record };
    if (what === -1) return { ...stamp, type: "delete", payload: {} };
    if (what === 0) return { ...stamp, type: "create", payload: besides ?? record };
    const changed = typeof what === "string" ? ({ [what]: 1 } as const) : what;
    return { ...stamp, type: "update", payload: updateOf(changed, record, besides) };
  };
  const trace = [changeOf({ lamport, device, id }, what)];
  for (const kept of before.toReversed()) {
    if (kept === 0) {
      const { lamport, device, id } = trace[0]!;
      trace.unshift(changeOf({ lamport, device, id: id - 1 }, [0]));
      continue;
    }
    const [writer, lamport, id, ...what] = kept;
    trace.unshift(changeOf({ lamport, device: writers[writer]!, id }, what));
  }
  return recordOf(trace) && trace;
}

const isWhat = ([what = null, besides = {}]: What) =>
  (what === null || what === -1 || what === 0 || typeof what === "string" || areParts(what)) &&
  isObject(besides);

/** The trace as the releases before read it: they take each field whole, and so get it as it is by now. */
export function traceForEarlier(trace: Trace, record: JsonObject): Trace {
  const told = new Set([typeKey]);
  const newestCreate = trace.findLastIndex(({ type }) => type === "create");
  const payloadOf = ({ type, payload }: Change, i: number) => {
    if (type === "delete") return payload;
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
    if (payload && (type !== "update" || Object.keys(payload).length > 0))
      changes.unshift({ lamport, device, id, type, payload });
  }
  return changes;
}
