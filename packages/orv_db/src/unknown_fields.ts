import type { DraftOp } from "./model/op.ts";
import { type JsonObject, typeKey } from "./model/record.ts";
import type { Records } from "./records.ts";

/**
 * What a newer build has added to the record that the draft replaces. This build writes only the fields that it
 * knows, so without this its edits would remove the others.
 */
export function unknownFields(records: Records, { type, route, payload }: DraftOp): JsonObject {
  const before = records.at(route);
  const known = records.shown.get(route)?.toJson();
  if (type !== "overwrite" || !before || !known || before[typeKey] !== payload[typeKey]) return {};
  const isUnknown = ([key]: [string, unknown]) => !Object.hasOwn(known, key) && !Object.hasOwn(payload, key);
  return Object.fromEntries(Object.entries(before).filter(isUnknown));
}
