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
}

/** Undefined for a year that knows of no such account. */
export function hsaSummary({
  taxYear,
  birthDate,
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
  const oldEnough = birthDate ? year - birthDate.year >= rules.hsaCatchUpAge : taxYear?.hsaCatchUp === true;
  const catchUp = limits[coverage] > 0 && oldEnough ? rules.hsaCatchUp : 0;
  const limit = limits[coverage] + catchUp;
  return {
    coverage,
    payroll,
    direct,
    limit,
    catchUp,
    deduction: Math.min(direct, Math.max(0, limit - payroll)),
    excess: Math.max(0, payroll + direct - limit),
  };
}
