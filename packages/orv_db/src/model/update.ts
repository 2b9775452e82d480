import { type Changed, type Diff, hasSameParts, onlyChanged, withChanged } from "./changed.ts";

type JsonObject = { readonly [key: string]: unknown };

/**
 * An update holds its fields as a whole, as the releases before this one take them. Beside them it tells which of their
 * parts were changed: of the others it knows nothing.
 */
const partsKey = "__parts";

type Parts = { readonly [field: string]: Changed };

const partsIn = (payload: JsonObject) => (payload[partsKey] ?? {}) as Parts;

/** The payload of the update that makes one state of a record of another; undefined when they are the same. */
export function updateFrom(diff: Diff, from: JsonObject, to: JsonObject): JsonObject | undefined {
  const changed = diff(from, to);
  const keys = Object.keys(changed === 1 ? to : changed);
  if (keys.length === 0) return undefined;
  const fields = keys.map((key) => [key, to[key] ?? null]);
  const parts = Object.entries(changed).filter(([, its]) => its !== 1);
  return Object.fromEntries(parts.length > 0 ? [...fields, [partsKey, Object.fromEntries(parts)]] : fields);
}

const changes = new WeakMap<JsonObject, Changed>();

/** What an update changes, whatever record it meets. */
export function changedBy(payload: JsonObject): Changed {
  let changed = changes.get(payload);
  if (!changed) {
    const { [partsKey]: _, ...fields } = payload;
    changed = { ...Object.fromEntries(Object.keys(fields).map((key) => [key, 1])), ...partsIn(payload) };
    changes.set(payload, changed);
  }
  return changed;
}

/** The record after an update. */
export function updated(record: JsonObject, payload: JsonObject): JsonObject {
  const { [partsKey]: parts, ...fields } = payload;
  if (!parts) return { ...record, ...fields };
  const changed = Object.entries(partsIn(payload)).map(([key, its]) => [
    key,
    withChanged(record[key], fields[key], its),
  ]);
  return { ...record, ...fields, ...Object.fromEntries(changed) };
}

/**
 * The update without what the record tells, too, and without the parts that it left alone: a record that is changed often
 * would else be kept many times.
 */
export function beside(record: JsonObject, payload: JsonObject): JsonObject {
  const { ...left } = payload as { [key: string]: unknown };
  for (const [field, its] of Object.entries(partsIn(payload))) {
    if (hasSameParts(payload[field], record[field])) delete left[field];
    else left[field] = onlyChanged(payload[field], its);
  }
  return left;
}

/** The same update again. */
export function completed(payload: JsonObject, record: JsonObject): JsonObject {
  const missing = partsChangedBy(payload).filter((field) => !(field in payload));
  return { ...Object.fromEntries(missing.map((field) => [field, record[field] ?? null])), ...payload };
}

/** The fields of which an update has changed only some parts. */
export const partsChangedBy = (payload: JsonObject): readonly string[] => Object.keys(partsIn(payload));

/** An update that changes nothing, and tells the releases before this one what a field has become. */
export const tellingWhole = (field: string, value: unknown): JsonObject => ({
  [field]: value,
  [partsKey]: { [field]: {} },
});
