/** A change that somebody made to a stored value as it was shown to them; undefined stands for nothing. */
export interface Edit {
  readonly from: unknown;
  readonly to: unknown;
  /** Whether it also holds where somebody else has changed the same meanwhile. */
  readonly prevails: boolean;
}

/** What a value becomes by an edit, whatever others have made of it since it was shown. */
export type Merge = (now: unknown, edit: Edit) => unknown;

export const isSame = (a: unknown, b: unknown) => a === b || JSON.stringify(a) === JSON.stringify(b);

/** Only when both sides have changed something is there anything to `settle`. */
const merging =
  (settle: Merge): Merge =>
  (now, edit) => {
    if (isSame(edit.from, edit.to)) return now;
    return isSame(now, edit.from) ? edit.to : settle(now, edit);
  };

/** For what makes sense only as a whole. */
export const whole: Merge = merging((now, { to, prevails }) => (prevails ? to : now));

type Json = { readonly [key: string]: unknown };
type Parts = ReadonlyMap<string, unknown>;

const isObject = (value: unknown): value is Json =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** Each value by its key for itself. */
export const eachByKey = (merge: Merge): Merge =>
  merging((now, edit) => {
    const [mine, from, to] = [now, edit.from, edit.to].map((value) => new Map(Object.entries(value ?? {})));
    return Object.fromEntries(mergeParts(merge, mine!, from!, to!, edit.prevails));
  });

/** Each part of a list for itself, if they can be told apart: records by their id, texts by what they say. */
export const eachPart = (merge: Merge): Merge =>
  merging((now, edit) => {
    const [mine, from, to] = [now, edit.from, edit.to].map(partsOf);
    if (!mine || !from || !to) return whole(now, edit);
    const merged = mergeParts(merge, mine, from, to, edit.prevails);
    const order = isSame(inBoth(from, to), inBoth(to, from)) ? [mine, to] : [to, mine];
    const keys = new Set(order.flatMap((parts) => [...parts.keys()]));
    return [...keys].filter((key) => merged.has(key)).map((key) => merged.get(key));
  });

/**
 * Each field of a record for itself, but those of a group as one. An older state may lack a field that was added
 * since, and one of a newer build may have more.
 */
export const eachField = (fields: {
  readonly [key: string]: { readonly merge?: Merge; readonly group?: readonly string[] };
}): Merge =>
  merging((now, edit) => {
    const { from, to, prevails } = edit;
    if (!isObject(now) || !isObject(from) || !isObject(to)) return whole(now, edit);
    const merged = (key: string) => {
      const { merge = whole, group } = (Object.hasOwn(fields, key) && fields[key]) || {};
      const valueIn = (record: Json) => (group ?? [key]).map((name) => record[name] ?? null);
      const [mine, before, after] = [now, from, to].map(valueIn);
      if (!group) return merge(mine![0], { from: before![0], to: after![0], prevails });
      return (whole(mine, { from: before, to: after, prevails }) as readonly unknown[])[group.indexOf(key)];
    };
    return Object.fromEntries(Object.keys({ ...to, ...now }).map((key) => [key, merged(key)]));
  });

function mergeParts(merge: Merge, now: Parts, from: Parts, to: Parts, prevails: boolean): Parts {
  const keys = new Set([...now.keys(), ...to.keys()]);
  const merged = Array.from(
    keys,
    (key) => [key, merge(now.get(key), { from: from.get(key), to: to.get(key), prevails })] as const,
  );
  return new Map(merged.filter(([, value]) => value !== undefined));
}

function partsOf(list: unknown): Parts | undefined {
  const parts = new Map<string, unknown>();
  const all = (list ?? []) as readonly unknown[];
  for (const part of all) {
    const key = isObject(part) ? part.id : part;
    if (typeof key === "string") parts.set(key, part);
  }
  return parts.size === all.length ? parts : undefined;
}

const inBoth = (parts: Parts, others: Parts) => [...parts.keys()].filter((key) => others.has(key));
