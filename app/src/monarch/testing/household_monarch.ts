import { householdBank } from "../../../../test/household/bank/household_bank.ts";
import {
  MonarchAccount,
  MonarchCategory,
  type MonarchService,
  MonarchSnapshot,
  MonarchTxn,
} from "../index.ts";
import { fillMonarch } from "./fill_monarch.ts";

/** Shows the bank data of the whole household as it is on a day, without its recurring charges. */
export function householdMonarch(today: string): MonarchService {
  const bank = householdBank(today);
  return fillMonarch({
    accounts: bank.accounts.map((account) => MonarchAccount.fromMonarch(account)),
    categories: bank.categories.map((category) => MonarchCategory.fromMonarch(category)),
    transactions: bank.transactions.map((txn) => MonarchTxn.fromMonarch(txn)),
    history: Object.fromEntries(
      Object.entries(bank.balances).map(([id, balances]) => [id, balances.map(MonarchSnapshot.fromMonarch)]),
    ),
  });
}
