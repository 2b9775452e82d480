import type { DatedAmount } from "../../dated_amount.ts";
import { ofYear } from "../of_year.ts";

/** The wages earned before each move of the year, by `moveKey`. */
export const wageBreaks = ofYear(
  ["w2s", "payStubs", "workplaces", "addresses"],
  (): ReadonlyMap<string, number> => new Map(),
);

/** The paychecks that the bank saw. */
export const paydays = ofYear(["transactions", "categories"], (): readonly DatedAmount[] => []);
