import { compareStamps, type Op, readOp } from "../model/op.ts";
import type { JsonObject } from "../model/record.ts";
import { Records } from "../records.ts";
import { readOps } from "../segment.ts";
import { readSnapshot } from "../snapshot.ts";
import { newBuild } from "./many_devices.ts";

/** Everything that somebody was told to be stored, on whatever computer. */
export class Confirmed {
  readonly #ops = new Map<string, Op>();
  /** The paths of receipts; each holds its own path. */
  readonly receipts = new Set<string>();

  /** An edit that was copied before it was sent is logged anew by each copy; the latest of them counts. */
  readonly add = (lines: readonly string[]): void => {
    for (const op of lines.map(readOp)) {
      const name = `${op.session} ${op.route} ${JSON.stringify(op.payload)}`;
      const before = this.#ops.get(name);
      if (!before || compareStamps(before, op) < 0) this.#ops.set(name, op);
    }
  };

  /** For each route the operation that counts. */
  get #latest(): readonly Op[] {
    const ops = [...this.#ops.values()].sort(compareStamps);
    return [...new Map(ops.map((op) => [op.route, op])).values()];
  }

  /** What everybody has to end up with. */
  get records(): { readonly [route: string]: JsonObject } {
    const left = this.#latest.filter((op) => op.type !== "delete");
    return Object.fromEntries(left.map((op) => [op.route, op.payload]));
  }

  /** Whether all of it can be found in these places. */
  isIn(places: readonly ReadonlyMap<string, string>[]): boolean {
    const states = places.map(recordsIn);
    const isHeld = (op: Op) =>
      states.some((records) => {
        const newest = records.stored.get(op.route)?.at(-1);
        const order = newest ? compareStamps(newest, op) : -1;
        // Two devices of one name may have given their edits the same stamp.
        return order > 0 || (order === 0 && JSON.stringify(newest?.payload) === JSON.stringify(op.payload));
      });
    return (
      this.#latest.every(isHeld) &&
      [...this.receipts].every((path) => places.some((files) => files.has(path)))
    );
  }
}

function recordsIn(files: ReadonlyMap<string, string>): Records {
  const records = new Records(newBuild);
  for (const [path, text] of files) {
    if (path.startsWith("ops/")) records.add(readOps(text, path));
    if (path.startsWith("snap")) records.addTraces(readSnapshot(text).traces);
  }
  return records;
}
