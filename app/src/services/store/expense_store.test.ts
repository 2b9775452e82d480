import { expect, test } from "vitest";
import { examplePayment, exampleService } from "../../models/examples.ts";
import { openStore } from "./open_store.ts";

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
