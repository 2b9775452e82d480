import { expect, test, vi } from "vitest";
import { Receipt } from "../../models/index.ts";
import { examplePayment, exampleService } from "../../models/testing/examples.ts";
import { ReceiptStore } from "../receipt_store.ts";
import { openStore } from "../testing/open_store.ts";

const payment = examplePayment({ id: "p" });

async function withServices() {
  const opened = await openStore();
  await opened.store.saveService(exampleService({ id: "x", paymentId: "p" }));
  await opened.store.saveService(exampleService({ id: "y" }));
  await opened.store.saveService(exampleService({ id: "z", paymentId: "p" }));
  const settled = () => opened.store.services.filter((s) => s.paymentId === "p").map(({ id }) => id);
  return { ...opened, settled };
}

test("a payment settles the given expenses and no others, in one step of undo", async () => {
  const { store, engine, settled } = await withServices();
  const writes = engine.historyOps.length;
  await store.recordPayment(payment, [
    exampleService({ id: "x", paymentId: "p" }),
    exampleService({ id: "y" }),
  ]);
  expect(settled()).toEqual(["x", "y"]);
  expect(engine.historyOps.length - writes).toBe(3); // the payment, z and y; x pointed at it already
  await engine.undo();
  expect(settled()).toEqual(["x", "z"]);
  expect(store.payment("p")).toBeUndefined();
});

test("a payment and its expenses reach the disk as one write, which nothing can cut in half", async () => {
  const { store, storage, settled } = await withServices();
  const write = vi.spyOn(storage, "change");
  await store.saveServiceAndPayment(exampleService({ id: "y", provider: "Dr. New" }), payment, [
    exampleService({ id: "y" }),
  ]);
  expect(settled()).toEqual(["y"]);
  expect(write).toHaveBeenCalledTimes(1);
});

test("an expense that is edited and paid at once keeps its edit, in one step of undo", async () => {
  const { store, engine, settled } = await withServices();
  const edited = exampleService({ id: "y", provider: "Dr. New" });
  await store.saveServiceAndPayment(edited, payment, [edited]);
  expect(settled()).toEqual(["y"]);
  expect(store.service("y")?.provider).toBe("Dr. New");
  await engine.undo();
  expect(store.service("y")?.provider).toBe("Dr Lee");
  expect(settled()).toEqual(["x", "z"]);
});

test("without their payment expenses are open again", async () => {
  const { store, settled } = await withServices();
  await store.savePayment(payment);
  expect(store.expenseGroups.map((group) => group.band)).toEqual(["unpaid", "paid"]);
  await store.deletePayment(payment);
  expect(settled()).toEqual([]);
  expect(store.expenseGroups.map((group) => group.services.length)).toEqual([3]);
});

test("a deleted expense leaves nothing of its receipts behind", async () => {
  const { store, engine } = await openStore();
  const contents = new ReceiptStore(engine);
  const [bill, other] = ["bill", "other"].map((id) =>
    Receipt.fromJson({ id, name: `${id}.pdf`, mime: "application/pdf", bytes: 3, addedAt: "2026-01-01" }),
  ) as [Receipt, Receipt];
  for (const receipt of [bill, other]) await contents.write(receipt, new Uint8Array([1, 2, 3]));
  await store.saveService(exampleService({ id: "x", receipts: [bill] }));
  expect(await contents.read(bill)).toEqual(new Uint8Array([1, 2, 3]));
  await store.deleteService("x");
  expect([store.services, await contents.read(bill)]).toEqual([[], undefined]);
  expect(await contents.read(other)).toHaveLength(3);
});
