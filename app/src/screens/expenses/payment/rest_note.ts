import { Formats } from "../../../models/index.ts";

/** What becomes of a bill that isn't paid in full, and how to pay it in parts. Nothing where all of it is paid. */
export function restNote(billed: number, charged: number, services: number): string | undefined {
  const rest = billed - charged;
  if (rest < 0.005) return undefined;
  const parts = `one of ${Formats.money(charged)} and one of ${Formats.money(rest)}`;
  const how = services > 1 ? "untick what this payment doesn't cover" : `make two services of it: ${parts}`;
  return `The rest counts as taken off.${charged > 0 ? ` To pay it later, ${how}.` : ""}`;
}
