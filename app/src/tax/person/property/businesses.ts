import { businessIdOf } from "../../../monarch/index.ts";
import type { TaxPerson } from "../tax_person.ts";

/** The names of the businesses in the bank data by their ids. */
export function allBusinesses({ allAccounts, businesses }: TaxPerson): ReadonlyMap<string, string> {
  const ofAccounts = allAccounts.flatMap(({ businessId, businessName = "Business" }) =>
    businessId === undefined ? [] : [[businessId, businessName] as const],
  );
  const ofTransactions = [...businesses].map(([key, name]) => [businessIdOf(key), name] as const);
  return new Map([...ofAccounts, ...ofTransactions]);
}
