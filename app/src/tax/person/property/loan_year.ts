import type { LoanBalance } from "../../loans/balance_on.ts";
import { type MortgageFacts, type MortgageYear, mortgageYear } from "../../loans/mortgage_year.ts";

const known = new WeakMap<readonly LoanBalance[], Map<string, MortgageYear>>();

/** Where a year's payments on a loan went. It goes through the balance of each day, so only once for the same facts. */
export function loanYear(facts: MortgageFacts): MortgageYear {
  const { history, ...others } = facts;
  const years = known.get(history) ?? new Map<string, MortgageYear>();
  known.set(history, years);
  const key = JSON.stringify(others);
  const year = years.get(key) ?? mortgageYear(facts);
  years.set(key, year);
  return year;
}
