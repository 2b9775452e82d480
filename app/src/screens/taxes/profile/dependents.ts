import type { TaxYear } from "../../../models/index.ts";

/** Those under 17, of whom there are never more than dependents. */
export const childrenIn = ({ dependents = 0, childrenUnder17 = 0 }: TaxYear): number =>
  Math.min(dependents, childrenUnder17);

/** One dependent more or less. The fewer there are, the fewer can be under 17. */
export function withDependents(year: TaxYear, change: 1 | -1): TaxYear {
  const dependents = Math.max(0, (year.dependents ?? 0) + change);
  const tooMany = change < 0 && childrenIn(year) > dependents;
  return year.copyWith({ dependents, ...(tooMany && { childrenUnder17: dependents }) });
}

export const withChildren = (year: TaxYear, change: 1 | -1): TaxYear =>
  year.copyWith({
    childrenUnder17: Math.min(year.dependents ?? 0, Math.max(0, childrenIn(year) + change)),
  });
