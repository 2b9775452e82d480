import type { TaxPerson } from "../person/tax_person.ts";

const none = new Map<never, never>();

/** A person of whom nothing is known but what a test tells. */
export const examplePerson = (values: Partial<TaxPerson> = {}): TaxPerson => ({
  taxpayer: undefined,
  taxpayers: [],
  profile: undefined,
  taxYears: none,
  addresses: [],
  workplaces: [],
  w2s: [],
  payStubs: [],
  saleLots: none,
  homes: [],
  rentals: [],
  unclaimed: [],
  rentalYears: none,
  taxMarks: none,
  retirementAccounts: none,
  retirementMarks: none,
  paymentMarks: none,
  dismissals: none,
  nameInBank: undefined,
  hasBank: true,
  accounts: [],
  transactions: [],
  payments: [],
  allAccounts: [],
  allTransactions: [],
  categories: none,
  businesses: none,
  balances: none,
  firstBankYear: 2023,
  countyRecords: none,
  today: Temporal.PlainDate.from("2026-03-05"),
  ...values,
});
