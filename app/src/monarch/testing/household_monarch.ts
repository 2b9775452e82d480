import { householdBank } from "../../../../test/household/bank/household_bank.ts";
import { type MonarchService, MonarchSnapshot } from "../index.ts";
import { fillMonarch } from "./fill_monarch.ts";
import { readBank } from "./read_bank.ts";

/** Shows the bank data of the whole household as it is on a day. */
export function householdMonarch(today: string): MonarchService {
  const bank = householdBank(today);
  return fillMonarch({
    ...readBank(bank),
    history: Object.fromEntries(
      Object.entries(bank.balances).map(([id, balances]) => [id, balances.map(MonarchSnapshot.fromMonarch)]),
    ),
  });
}
