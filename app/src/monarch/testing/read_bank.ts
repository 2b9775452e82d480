import type { HouseholdBank } from "../../../../test/household/bank/household_bank.ts";
import { MonarchAccount, MonarchCategory, MonarchStream, MonarchTxn } from "../index.ts";

/** A sample bank's data, except its balances, as the app reads it from Monarch. */
export const readBank = ({ accounts, categories, transactions, streams }: HouseholdBank) => ({
  accounts: accounts.map(MonarchAccount.fromMonarch),
  categories: categories.map(MonarchCategory.fromMonarch),
  transactions: transactions.map(MonarchTxn.fromMonarch),
  streams: streams.map(MonarchStream.fromMonarch),
});
