import { roundHalfAway } from "platform";

/*
 * How the feed writes its values, read as leniently as `models/lenient.ts`: what is of another kind is missing.
 */

const decimal = /^[-+]?(\d+\.?\d*|\.\d+)$/;
/** 31 December 9999: what lies behind it can't be stored. */
const lastSecond = 253_402_214_400;

/** Dollars as a number or a text, as whole cents. The point is moved in the text: 0.285 * 100 is less than 28.5. */
export function asCents(json: unknown): number | undefined {
  const text = typeof json === "number" || typeof json === "string" ? `${json}`.trim() : "";
  const cents = decimal.test(text) ? roundHalfAway(Number(`${text}e2`)) : undefined;
  return Number.isSafeInteger(cents) ? cents : undefined;
}

/** Seconds since 1970; 0 stands for none. */
export function asTimeOfSeconds(json: unknown): Temporal.PlainDateTime | undefined {
  if (typeof json !== "number" || !(json > 0 && json < lastSecond)) return undefined;
  return Temporal.Instant.fromEpochMilliseconds(Math.trunc(json * 1000))
    .toZonedDateTimeISO(Temporal.Now.timeZoneId())
    .toPlainDateTime();
}

export const asTimeOfMilliseconds = (json: unknown): Temporal.PlainDateTime | undefined =>
  typeof json === "number" ? asTimeOfSeconds(json / 1000) : undefined;
