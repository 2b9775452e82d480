import { writeOp } from "./model/op.ts";
import { readOps } from "./segment.ts";

/**
 * What the copy of another device's log becomes by what is there now. Nearly always that begins with what is here. If it
 * doesn't, an old upload has landed late or a copy of that device has written there, and then nothing goes that is here.
 */
export function grown(here: string | undefined, there: string, path: string): string {
  if (here === undefined || there.startsWith(here)) return there;
  const last = Math.max(0, ...readOps(here, path).map((op) => op.id));
  const more = readOps(there, path).filter((op) => op.id > last);
  return [here.trimEnd(), ...more.map(writeOp), ""].join("\n");
}
