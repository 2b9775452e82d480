import type { TaxYear } from "../../../models/index.ts";

/** One dependent more or less. The fewer there are, the fewer can be under 17. */
export function withDependents(year: TaxYear, change: 1 | -1): TaxYear {
  const dependents = Math.max(0, (year.dependents ?? 0) + change);
  const tooMany = change < 0 && year.children > dependents;
  return year.copyWith({ dependents, ...(tooMany && { childrenUnder17: dependents }) });
}

/** One child more or less; with no change, the answer that there are as many. */
export const withChildren = (year: TaxYear, change: 1 | 0 | -1): TaxYear =>
  year.copyWith({
    childrenUnder17: Math.min(year.dependents ?? 0, Math.max(0, year.children + change)),
  });
