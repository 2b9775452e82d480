import { readNumber, withMinus } from "platform";
import type { Reading } from "./reading.ts";

const plain = new Intl.NumberFormat("en-US", { useGrouping: false, maximumFractionDigits: 20 });

/** A number as a field shows it: 3, 1500, 1.25; with `cents` an amount that isn't whole gets two decimals. */
export function numberText(value: number, cents = false): string {
  return cents && !Number.isInteger(value) ? value.toFixed(2) : plain.format(value);
}

export interface NumberRules {
  /** Numbers below 0 are welcome too. */
  signed?: boolean;
  whole?: boolean;
  /** The units beside the field, which a pasted text may repeat. */
  prefix?: string | undefined;
  suffix?: string | undefined;
}

/** Reads the text of a number field. */
export function readNumberText(
  text: string,
  { signed, whole, prefix, suffix }: NumberRules,
): Reading<number> {
  const digits = withoutUnits(text.trim(), prefix, suffix);
  if (digits === "") return {};
  const value = readNumber(digits);
  if (value === undefined) return { problem: "This is not a number" };
  if (value < 0 && !signed) return { problem: "Enter 0 or more" };
  if (whole && !Number.isInteger(value)) return { problem: "Enter a whole number" };
  return { value };
}

/** "-$1,200", "($1,200)" and "3 %" are what a user copies from elsewhere. */
function withoutUnits(text: string, prefix = "", suffix = ""): string {
  const [, sign = "", rest = ""] = /^([+\-−]?)\s*(.*)$/s.exec(withMinus(text)) ?? [];
  const start = prefix && rest.startsWith(prefix) ? rest.slice(prefix.length).trimStart() : rest;
  const end = suffix && start.endsWith(suffix) ? start.slice(0, -suffix.length).trimEnd() : start;
  return sign + end;
}

/** Whether typing on may still make a number of it, as with "1," on the way to "1,000". */
export const mayBecomeNumber = (text: string): boolean => /^\s*[(+\-−]?\s*\D?\s*[\d,]*\.?\d*\s*$/.test(text);
