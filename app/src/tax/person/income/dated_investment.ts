import type { DatedAmount } from "../../dated_amount.ts";
import { ofWholeYear } from "../of_year.ts";

/** Interest and dividends whose day is known. */
export const datedInvestment = ofWholeYear((): readonly DatedAmount[] => []);

/** Gains and losses of sales at brokers whose day is known. */
export const datedGains = ofWholeYear((): readonly DatedAmount[] => []);
