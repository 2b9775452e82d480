import { oncePerRecord } from "platform";
import type { PersonalHome } from "./personal_home.ts";

/**
 * A house that is lived in, let, and lived in again has a record for each of these times. This tells the ids of all of
 * them by that of one, the first ones first: each home knows the rental before it and the one after.
 */
export const timesOfHouse = oncePerRecord((homes: readonly PersonalHome[]) => {
  const before = new Map<string, string>();
  const after = new Map<string, string>();
  const join = (time: string | undefined, next: string | undefined) => {
    if (!time || !next || after.has(time) || before.has(next)) return;
    after.set(time, next);
    before.set(next, time);
  };
  for (const { id, fromRentalId, toRentalId } of homes) {
    join(fromRentalId, id);
    join(id, toRentalId);
  }
  /** The records of two devices may lead round in a circle. */
  const along = (id: string, steps: ReadonlyMap<string, string>): readonly string[] => {
    const ids = [id];
    for (let next = steps.get(id); next && !ids.includes(next); next = steps.get(next)) ids.push(next);
    return ids;
  };
  return (id: string): readonly string[] => along(along(id, before).at(-1)!, after);
});
