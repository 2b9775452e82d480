import { openMonarchCache } from "../app/src/monarch/index.ts";
import { FakeMonarch } from "../app/src/monarch/testing/fake_monarch.ts";
import { householdBank } from "../test/household/bank/household_bank.ts";
import { measure, medianOf, timeOf } from "./measure.ts";

const space = `bench ${crypto.randomUUID()}`;
const open = () => monarch.openTab(() => openMonarchCache(space));

/** The household's bank data, with seven accounts in place of each. */
const monarch = new FakeMonarch();
monarch.now = Temporal.PlainDateTime.from("2026-12-31T12:00");
const { accounts, balances, ...bank } = householdBank("2026-12-31");
const copies = ["", " 2", " 3", " 4", " 5", " 6", " 7"].flatMap((copy) =>
  accounts.map((account) => ({ ...account, id: account.id + copy, balances: balances[account.id]! })),
);
Object.assign(monarch, bank, {
  accounts: copies,
  balances: Object.fromEntries(copies.map((account) => [account.id, account.balances])),
});
const first = open();
await first.signIn("ana@example.com", "pw", "");

measure("Opening 30,000 transactions and 175,000 balances until they are listed", "ms", 150, () =>
  medianOf(9, async () => {
    const service = open();
    const time = await timeOf(async () => {
      await service.start();
      service.transactions;
    });
    if (service.transactions.length !== first.transactions.length) throw new Error("Not all of them");
    return time;
  }),
);
