import { sum } from "platform";
import type { HsaCoverage } from "../../models/index.ts";
import type { Filing } from "./filing.ts";

/** Form 8889: what went into the health savings account, and what of it can be deducted. */
export interface HsaSummary {
  readonly coverage: HsaCoverage;
  readonly payroll: number;
  /** Not through payroll. */
  readonly direct: number;
  /** With the catch-up. */
  readonly limit: number;
  readonly catchUp: number;
  readonly deduction: number;
  /** What is over the limit. */
  readonly excess: number;
  /** What of it came through payroll: it wasn't taxed yet. */
  readonly taxed: number;
  /** What a spouse who is old enough may add, in an HSA of their own; 0 where that changes nothing. */
  readonly spouseCatchUp: number;
  /** Whether the spouse has. */
  readonly hasSpouseCatchUp: boolean;
}

/** Where it is kept that a spouse's own HSA has their catch-up: 1. */
export const spouseCatchUpKey = "hsa.spouseCatchUp";

/** Undefined for a year that knows of no such account. */
export function hsaSummary({
  taxYear,
  birthDate,
  spouseBirthDate,
  status,
  rules,
  w2s,
  year,
  entered,
}: Filing): HsaSummary | undefined {
  const payroll = sum(w2s, (w2) => w2.hsaContributions);
  const direct = entered("hsaDirect");
  if (taxYear?.hsaCoverage === undefined && payroll <= 0 && direct <= 0) return undefined;

  const coverage = taxYear?.hsaCoverage ?? "self";
  const limits = { none: 0, self: rules.hsaLimit.selfOnly, family: rules.hsaLimit.family };
  const isOldEnough = (born: Temporal.PlainDate) => year - born.year >= rules.hsaCatchUpAge;
  const oldEnough = birthDate ? isOldEnough(birthDate) : taxYear?.hsaCatchUp === true;
  const catchUp = limits[coverage] > 0 && oldEnough ? rules.hsaCatchUp : 0;
  const ownLimit = limits[coverage] + catchUp;
  const spouseMayAdd =
    status === "joint" && coverage === "family" && spouseBirthDate && isOldEnough(spouseBirthDate);
  const spouseCatchUp = spouseMayAdd && payroll + direct > ownLimit ? rules.hsaCatchUp : 0;
  const answer = taxYear?.amount(spouseCatchUpKey);
  const limit = ownLimit + (answer === 1 ? spouseCatchUp : 0);
  // Of whom it isn't known yet, the birth date or an answer may still allow more.
  const mayBeOlder = !birthDate && taxYear?.hsaCatchUp === undefined;
  const spouseMayBe = status === "joint" && coverage === "family" && !spouseBirthDate;
  const open = [mayBeOlder, spouseMayBe, spouseCatchUp > 0 && answer === undefined].filter(Boolean).length;
  return {
    coverage,
    payroll,
    direct,
    limit,
    catchUp,
    deduction: Math.min(direct, Math.max(0, limit - payroll)),
    excess: Math.max(0, payroll + direct - limit),
    // So may the plan: it can be a family's.
    taxed: taxYear?.hsaCoverage === undefined ? 0 : Math.max(0, payroll - limit - open * rules.hsaCatchUp),
    spouseCatchUp,
    hasSpouseCatchUp: answer === 1,
  };
}
