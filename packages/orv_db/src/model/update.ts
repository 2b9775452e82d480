import {
  areParts,
  type Changed,
  changedParts,
  type Diff,
  hasOrder,
  hasSameParts,
  isNothing,
  onlyChanged,
  withChanged,
} from "./changed.ts";

type JsonObject = { readonly [key: string]: unknown };

/**
 * An update holds its fields as a whole, as the releases before this one take them. Beside them it tells which of their
 * parts were changed: of the others it knows nothing.
 */
const partsKey = "__parts";

type Parts = { readonly [field: string]: Changed };

const partsIn = (payload: JsonObject) => (payload[partsKey] ?? {}) as Parts;

/** Whether what came from elsewhere can be read by all that follows. */
export function hasSoundParts(payload: JsonObject): boolean {
  const parts = payload[partsKey];
  const isGiven = (field: string) => Object.hasOwn(payload, field);
  return parts === undefined || (areParts(parts) && Object.keys(parts).every(isGiven));
}

/** The payload of the update that makes one state of a record of another; undefined when they are the same. */
export function updateFrom(diff: Diff, from: JsonObject, to: JsonObject): JsonObject | undefined {
  const changed = diff(from, to);
  const keys = Object.keys(changed === 1 ? to : changed);
  if (keys.length === 0) return undefined;
  return updateOf(changed === 1 ? Object.fromEntries(keys.map((key) => [key, 1])) : changed, to);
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

/** What an update has written into these parts that the record doesn't tell; undefined for nothing. */
export function beside(record: JsonObject, payload: JsonObject, changed: Changed): JsonObject | undefined {
  const isTold = ([field, its]: [string, Changed]) =>
    !hasOrder(its) && hasSameParts(onlyChanged(payload[field], its), onlyChanged(record[field], its));
  const untold = Object.entries(changed).filter((one) => !isTold(one));
  if (untold.length === 0) return undefined;
  return Object.fromEntries(untold.map(([field, its]) => [field, onlyChanged(payload[field], its)]));
}

/** The update again, of what it has changed. */
export function updateOf(changed: Changed, record: JsonObject, besides: JsonObject = {}): JsonObject {
  const parts = Object.entries(changed).filter(([, its]) => its !== 1);
  const fields = Object.keys(changed).map((field) => [
    field,
    (field in besides ? besides : record)[field] ?? null,
  ]);
  return Object.fromEntries(parts.length > 0 ? [...fields, [partsKey, Object.fromEntries(parts)]] : fields);
}

/** The fields of which an update has changed only some parts. */
export const partsChangedBy = (payload: JsonObject): readonly string[] =>
  partsKey in payload ? Object.keys(partsIn(payload)) : none;

const none: readonly string[] = [];

/** The payload of an operation for somebody to read: of an update only what it has changed. */
export const readable = (payload: JsonObject) => changedParts(payload, changedBy(payload)) as JsonObject;

/** An update that changes nothing, and tells the releases before this one what a field has become. */
export const tellingWhole = (field: string, value: unknown): JsonObject => ({
  [field]: value ?? null,
  [partsKey]: { [field]: {} },
});

export const changesNothing = (payload: JsonObject) => Object.values(changedBy(payload)).every(isNothing);
