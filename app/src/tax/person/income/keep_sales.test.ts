import { expect, test } from "vitest";
import { SaleLot } from "../../../models/index.ts";
import { exampleTxn } from "../../../monarch/testing/examples.ts";
import { openStore } from "../../../services/testing/open_store.ts";
import { day } from "../../testing/life_example.ts";
import { keepSales } from "./keep_sales.ts";

test("a sale of which only the cost was kept is completed while its transaction is there", async () => {
  const { store } = await openStore();
  const addedAt = Temporal.PlainDateTime.from("2025-02-01");
  for (const txnId of ["sale", "gone"])
    await store.saveSaleLot(
      new SaleLot({ txnId, basis: 400, acquired: day("2020-01-01"), addedAt }),
      undefined,
    );
  const txn = exampleTxn({ id: "sale", accountId: "shares", amount: -900, date: "2025-01-20" });
  const keep = () => keepSales({ saleLots: store.saleLots, allTransactions: [txn] }, store);
  await keep();
  const sale = { accountId: "shares", proceeds: 900, sold: day("2025-01-20") };
  expect(store.saleLots.get("sale")).toMatchObject({ ...sale, basis: 400 });
  expect(store.saleLots.get("gone")?.sold).toBeUndefined();
  const lots = store.saleLots;
  await keep();
  expect(store.saleLots).toBe(lots);
});
