import type { DatedAmount } from "../../dated_amount.ts";
import { ofYear } from "../of_year.ts";

/** The paychecks that the bank saw. */
export const paydays = ofYear(["transactions", "categories"], (): readonly DatedAmount[] => []);
