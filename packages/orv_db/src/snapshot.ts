import { now, writeMoment } from "platform";
import type { JsonObject } from "./model/record.ts";
import { typeKey } from "./model/record.ts";
import { type Change, recordOf, type Trace } from "./trace.ts";

/** All records of a device, so that a start need not read every log. */
export const snapshotFile = "snapshot.json";

/** How far each writer's log has been taken in: everything up to this id. */
export type Frontier = ReadonlyMap<string, number>;

/** All records at one moment, with what is needed to merge them with any other state. */
export interface Snapshot {
  readonly traces: ReadonlyMap<string, Trace>;
  readonly frontier: Frontier;
  readonly lamport: number;
  /**
   * Whether it tells which operation last wrote each record. Other builds may leave that out; the
   * records then count as older than any operation.
   */
  readonly stamped: boolean;
}

/** The file's keys. The first four are the common form; "stamps" and "traces" are for merging. */
interface SnapshotFile {
  readonly snapshot: { readonly data: { readonly [route: string]: JsonObject } };
  readonly frontier: { readonly [writer: string]: number };
  readonly lamport?: number | null;
  /** By writer and route: the Lamport number and id of the operation that last wrote or removed the record. */
  readonly stamps?: { readonly [writer: string]: { readonly [route: string]: readonly [number, number] } };
  /** The few routes whose record is more than what one operation wrote. */
  readonly traces?: { readonly [route: string]: Trace };
}

/** `extra` stands between the common keys and those for merging: "segments" or "device". */
export function writeSnapshot(
  { traces, frontier, lamport }: Omit<Snapshot, "stamped">,
  opSeq: number,
  extra: JsonObject,
): string {
  const data: [string, JsonObject][] = [];
  const stamps = new Map<string, [string, readonly [number, number]][]>();
  const longer: [string, Trace][] = [];
  for (const [route, trace] of traces) {
    const record = recordOf(trace);
    if (record) data.push([route, record]);
    const { type, device, lamport, id } = trace[0]!;
    if (trace.length > 1 || type === "create" || type === "update") {
      longer.push([route, trace.map(withoutRest)]);
    } else {
      const own = stamps.get(device);
      if (own) own.push([route, [lamport, id]]);
      else stamps.set(device, [[route, [lamport, id]]]);
    }
  }
  return JSON.stringify({
    snapshot: {
      [typeKey]: "Snapshot",
      opSeq,
      timestamp: writeMoment(now()),
      data: Object.fromEntries(data),
    },
    frontier: Object.fromEntries(frontier),
    lamport,
    ...extra,
    stamps: Object.fromEntries([...stamps].map(([writer, own]) => [writer, Object.fromEntries(own)])),
    traces: Object.fromEntries(longer),
  });
}

const withoutRest = ({ lamport, device, id, type, payload }: Change): Change => {
  return { lamport, device, id, type, payload };
};

/** Throws when the text is no snapshot. */
export function readSnapshot(text: string): Snapshot {
  const file = JSON.parse(text) as SnapshotFile;
  const { data } = file.snapshot;
  const traces = new Map<string, Trace>();
  const unstamped = { lamport: 0, device: "", id: 0 };
  for (const [route, payload] of Object.entries(data)) {
    traces.set(route, [{ ...unstamped, type: "overwrite", payload }]);
  }
  for (const [device, own] of Object.entries(file.stamps ?? {})) {
    for (const [route, [lamport, id]] of Object.entries(own)) {
      const payload = Object.hasOwn(data, route) ? data[route] : undefined;
      const type = payload ? "overwrite" : "delete";
      traces.set(route, [{ lamport, device, id, type, payload: payload ?? {} }]);
    }
  }
  for (const [route, trace] of Object.entries(file.traces ?? {})) traces.set(route, trace);
  return {
    traces,
    frontier: new Map(Object.entries(file.frontier)),
    lamport: file.lamport ?? 0,
    stamped: file.stamps !== undefined,
  };
}
