import { flag, list, map, moment, optional, record, text } from "orv_db";

/** The groups of the accounts tab, in their first order. */
export const AccountGroup = {
  bank: { label: "Bank Accounts" },
  creditCard: { label: "Credit Cards" },
  investment: { label: "Investments" },
  loan: { label: "Loans" },
  retirement: { label: "Retirement" },
  realEstate: { label: "Real Estate" },
} as const;
export type AccountGroup = keyof typeof AccountGroup;

/** Every group once: those that are named first, in that order, then the others. Other names are left out. */
export function orderedAccountGroups(names: readonly string[] = []): AccountGroup[] {
  const groups = Object.keys(AccountGroup) as AccountGroup[];
  const named = names.flatMap((name) => groups.filter((group) => group === name));
  return [...new Set([...named, ...groups])];
}

/** How the user has arranged the accounts tab, by member of `AccountGroup`. */
export class AccountsLayout extends record("AccountsLayout", {
  order: list(text),
  collapsed: list(text),
  /** The accounts of the bank feed that the user doesn't want here, by their ids there. */
  leftOut: optional(map(flag)),
  updatedAt: moment,
}) {}
