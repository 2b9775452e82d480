import { expect, test } from "vitest";
import type { MonarchAccount, MonarchSnapshot } from "../../monarch/index.ts";
import { exampleAccount, exampleTxn } from "../../monarch/testing/examples.ts";
import { savingsWithoutInterest } from "./savings_without_interest.ts";

type Account = Partial<MonarchAccount>;
const on = (date: string, balance = 100): MonarchSnapshot => ({ date, balance });

test.each<[string, Account, paid: readonly string[], history: readonly MonarchSnapshot[], listed: boolean]>([
  ["savings with money in the year", {}, [], [on("2023-01-01"), on("2024-06-01")], true],
  ["of which nothing is known", {}, [], [], true],
  ["that had no more than cents", {}, [], [on("2023-01-01"), on("2024-06-01", 0.5)], false],
  ["with an older history only", {}, [], [on("2023-01-01", 0)], true],
  ["opened by the end of the next January", {}, ["2025-01-31"], [on("2025-02-03")], true],
  ["opened later", {}, ["2025-02-01"], [on("2025-02-01")], false],
  ["closed, and used in the year", { closed: true }, ["2024-03-01"], [], true],
  ["closed before", { closed: true }, ["2023-03-01"], [on("2024-06-01")], false],
  ["a money market by its name", { subtype: undefined, name: "Money-Market Plus" }, [], [], true],
  ["checking", { subtype: "checking" }, [], [], false],
  ["of a business", { businessId: "b1" }, [], [], false],
  ["a brokerage", { type: "brokerage" }, [], [], false],
  ["with interest", { id: "paying" }, [], [], false],
])("asks for the interest of an account: %s", (_, values, paid, history, listed) => {
  const account = exampleAccount({ id: "a1", name: "Account", subtype: "savings", ...values });
  const found = savingsWithoutInterest({
    accounts: [account],
    history: new Map([[account.id, history]]),
    transactions: paid.map((date) => exampleTxn({ date, accountId: account.id })),
    withIncome: new Set(["paying"]),
    year: 2024,
  });
  expect(found).toEqual(listed ? [account] : []);
});
