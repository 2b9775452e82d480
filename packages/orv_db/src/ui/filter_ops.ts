import { isSame } from "../model/merge.ts";
import { isBroughtAlong, type Op, type OpType } from "../model/op.ts";
import { changedBy, changesNothing } from "../model/update.ts";

export interface OpFilter {
  /** Part of a route, in whatever case; nothing lets every route through. */
  readonly query: string;
  /** None lets every type through. */
  readonly types: ReadonlySet<OpType>;
}

/** Those that pass the filter, the last one first. */
export function filterOps(ops: readonly Op[], { query, types }: OpFilter): Op[] {
  const wanted = query.trim().toLowerCase();
  const passes = ({ type, route }: Op) =>
    (types.size === 0 || types.has(type)) && (wanted === "" || route.toLowerCase().includes(wanted));
  return ops.filter(passes).reverse();
}

/**
 * What people did, one operation for each save: an update that brings its record along counts as that record only where it
 * began it. `ops` are in their order.
 */
export function savesIn(ops: readonly Op[]): Op[] {
  return ops.filter((op, i) => {
    if (op.type === "create") return !isBroughtAlong(op, ops[i + 1]) || isBeginning(op, ops[i + 1]!);
    if (op.type !== "update") return true;
    const before = ops[i - 1];
    return !changesNothing(op.payload) && !(before && isBroughtAlong(before, op) && isBeginning(before, op));
  });
}

/** The record was new: the update says nothing else. */
const isBeginning = (create: Op, update: Op) =>
  Object.keys(changedBy(update.payload)).every((key) => isSame(update.payload[key], create.payload[key]));
