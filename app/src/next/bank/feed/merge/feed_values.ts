import { roundHalfAway } from "platform";

/*
 * How the feed writes its values, read as leniently as `models/lenient.ts`: what is of another kind is missing.
 */

/** No part of it can be matched in two ways, so a text of any length is read through once. */
const decimal = /^[-+]?(?:\d+(?:\.\d*)?|\.\d+)$/;
/** 31 December 9999: what lies behind it can't be stored. */
const lastSecond = 253_402_214_400;

/** Dollars as a number or a text, as whole cents. The point is moved in the text: 0.285 * 100 is less than 28.5. */
export function asCents(json: unknown): number | undefined {
  const text = typeof json === "number" || typeof json === "string" ? `${json}`.trim() : "";
  const cents = decimal.test(text) ? roundHalfAway(Number(`${text}e2`)) : undefined;
  return Number.isSafeInteger(cents) ? cents : undefined;
}

/** Seconds since 1970; 0 stands for none. A `Date` is asked for the zone, as there are thousands of them to read. */
export function asTimeOfSeconds(json: unknown): Temporal.PlainDateTime | undefined {
  if (typeof json !== "number" || !(json > 0 && json < lastSecond)) return undefined;
  const date = new Date(json * 1000);
  const day = [date.getFullYear(), date.getMonth() + 1, date.getDate()] as const;
  const clock = [date.getHours(), date.getMinutes(), date.getSeconds(), date.getMilliseconds()] as const;
  return new Temporal.PlainDateTime(...day, ...clock);
}

export const asTimeOfMilliseconds = (json: unknown): Temporal.PlainDateTime | undefined =>
  typeof json === "number" ? asTimeOfSeconds(json / 1000) : undefined;

export const latestOf = (
  times: readonly (Temporal.PlainDateTime | undefined)[],
): Temporal.PlainDateTime | undefined =>
  times
    .filter((time) => time !== undefined)
    .sort(Temporal.PlainDateTime.compare)
    .at(-1);

/** False where one of them is missing. */
export const isBefore = (
  time: Temporal.PlainDateTime | undefined,
  other: Temporal.PlainDateTime | undefined,
): boolean => time !== undefined && other !== undefined && Temporal.PlainDateTime.compare(time, other) < 0;
