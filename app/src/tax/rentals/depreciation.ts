import type { RentalProperty } from "../../models/index.ts";
import { toWholeDollars } from "../rounding.ts";
import { rentalRecoveryMonths } from "../years/tax_year_figures.ts";

type Day = Temporal.PlainDate;

/** Percent of the first year, by the month in which a building is placed in service. */
const firstYear = [3.485, 3.182, 2.879, 2.576, 2.273, 1.97, 1.667, 1.364, 1.061, 0.758, 0.455, 0.152];

/** The part of its cost that a residential rental loses in a tax year, as Table A-6 has it. */
export function tableA6Rate(placedInService: Day, year: number): number {
  return tableA6Percent(placedInService.month, year - placedInService.year + 1) / 100;
}

function tableA6Percent(month: number, recoveryYear: number): number {
  const late = month > 6;
  if (recoveryYear < 1) return 0;
  if (recoveryYear === 1) return firstYear[month - 1]!;
  if (recoveryYear < 10) return 3.636;
  if (recoveryYear < 28) return (recoveryYear % 2 === 0) === late ? 3.636 : 3.637;
  // The last year has what the first one left: a start in January ends like one in June begins.
  if (recoveryYear === 28) return late ? 3.636 : firstYear[6 - month]!;
  return recoveryYear === 29 && late ? firstYear[18 - month]! : 0;
}

/** The months that depreciate in a year: those of the start and of the end count half. */
export function depreciationMonths(placedInService: Day, year: number, outOfService: Day): number {
  if (year < placedInService.year || year > outOfService.year) return 0;
  const start = placedInService.month - 0.5;
  const from = year === placedInService.year ? start : 0;
  const to = year === outOfService.year ? outOfService.month - 0.5 : 12;
  const before = year === placedInService.year ? 0 : 12 * (year - placedInService.year) - start;
  return Math.max(0, Math.min(to - from, rentalRecoveryMonths - before));
}

/** What a building or an improvement loses in a tax year, in whole dollars. */
export function straightLine(
  placedInService: Day,
  year: number,
  outOfService: Day | undefined,
  basis: number,
): number {
  if (outOfService && outOfService.year < year) return 0;
  if (year === outOfService?.year && year === placedInService.year) {
    const months = depreciationMonths(placedInService, year, outOfService);
    return toWholeDollars((basis * months) / rentalRecoveryMonths);
  }
  const fullYear = basis * tableA6Rate(placedInService, year);
  const isLast = year === outOfService?.year;
  return toWholeDollars(isLast ? (fullYear * (outOfService!.month - 0.5)) / 12 : fullYear);
}

/** What the building of a rental loses in a tax year, for the whole property. */
export function depreciationFor(property: RentalProperty, year: number): number | undefined {
  const { buildingBasis, placedInService, outOfService } = property;
  if (buildingBasis === undefined || !placedInService) return undefined;
  // The owner's part is what stands on the return, and so it is the one to be rounded.
  const share = property.share || 1;
  return straightLine(placedInService, year, outOfService, buildingBasis * share) / share;
}
