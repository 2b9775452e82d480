import type { DataModel, JsonObject } from "orv_db";

/** The stored fields in which a record differs from what it was before. */
export function changedFields(before: DataModel, after: DataModel): JsonObject {
  const old = before.toJson();
  const isChanged = ([key, value]: [string, unknown]) => JSON.stringify(value) !== JSON.stringify(old[key]);
  return Object.fromEntries(Object.entries(after.toJson()).filter(isChanged));
}
