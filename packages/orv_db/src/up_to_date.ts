import { isSame } from "./model/merge.ts";
import type { Op } from "./model/op.ts";
import type { JsonObject } from "./model/record.ts";
import type { Records } from "./records.ts";
import type { RouteChange } from "./undo_steps.ts";

/**
 * The operations of edits that are about to be stored, as the records are by now. Another tab may have changed one of
 * them since it was edited here; both changes then hold, unless they are of the same field. The order is that of the
 * edits, each made to what those before it leave.
 */
export function upToDate(
  records: Records,
  changes: readonly RouteChange[],
): { readonly op: Op; readonly isLate: boolean }[] {
  const left = new Map<string, JsonObject | undefined>();
  return changes.map(({ op, before, after }) => {
    const { route, type } = op;
    const now = left.has(route) ? left.get(route) : records.storedAt(route);
    const isLate = !isSame(now, before);
    const isMerged = isLate && now !== undefined && before !== undefined && after !== undefined;
    const result = isMerged ? records.merge(now, { from: before, to: after, prevails: true }) : after;
    const isOfNone = type === "update" && now === undefined;
    left.set(route, isOfNone ? undefined : result);
    return { op: isMerged ? { ...op, payload: payloadOf(op, result!) } : op, isLate };
  });
}

/** An update keeps its own keys, and what it says of their parts. */
function payloadOf({ type, payload }: Op, result: JsonObject): JsonObject {
  if (type !== "update") return result;
  return Object.fromEntries(
    Object.entries(payload).map(([key, value]) => [key, Object.hasOwn(result, key) ? result[key] : value]),
  );
}
