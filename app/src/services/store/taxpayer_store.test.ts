import { expect, test } from "vitest";
import { TaxAddress, TaxPaymentMark, TaxProfile, Taxpayer, TaxYear } from "../../models/index.ts";
import { openStore } from "../testing/open_store.ts";

const at = "2026-01-01T10:00:00";
const yearOf = (amounts: object) => TaxYear.fromJson({ year: 2025, amounts, updatedAt: at });
const address = (id: string, from: string, taxpayerId?: string) =>
  TaxAddress.fromJson({ id, state: "NC", from, taxpayerId, addedAt: at });

async function withTaxpayers() {
  const opened = await openStore();
  for (const id of ["t1", "t2"])
    await opened.store.saveTaxpayer(Taxpayer.fromJson({ id, name: id, owners: [], addedAt: at }));
  return opened;
}

test("each person has their own records, and what is saved becomes that person's", async () => {
  const { store } = await withTaxpayers();
  await store.saveTaxAddress(address("mine", "2020-01-01"));
  store.setTaxpayer("t1");
  await store.saveTaxAddress(address("hers", "2021-01-01"));
  await store.saveTaxAddress(address("hers too", "2022-01-01"));
  await store.saveTaxAddress(address("his", "2021-01-01", "t2"));
  await store.saveTaxProfile(TaxProfile.fromJson({ birthDate: "1950-01-01", updatedAt: at }));
  const seen = () => store.taxAddresses.map(({ id }) => id);
  expect(seen()).toEqual(["hers too", "hers"]);
  expect(store.taxProfile?.birthDate?.year).toBe(1950);
  store.setTaxpayer("t2");
  expect(seen()).toEqual(["his"]);
  store.setTaxpayer(undefined);
  expect(seen()).toEqual(["mine"]);
  expect(store.taxProfile).toBeUndefined();
});

test("the figures of homes are the household's, whoever looks at them or changes them", async () => {
  const { store, engine } = await withTaxpayers();
  await store.saveTaxYear(yearOf({ "home.h.tax": 900, wages: 1 }));
  store.setTaxpayer("t1");
  expect(store.taxYear(2025)?.amounts).toEqual({ "home.h.tax": 900 });
  expect(store.taxYear(2025)).toBe(store.taxYear(2025));

  const writes = engine.historyOps.length;
  await store.saveTaxYear(yearOf({ "home.h.tax": 900, wages: 2 }));
  expect(engine.historyOps.length - writes).toBe(1);
  await store.saveTaxYear(yearOf({ "home.h.tax": 950, wages: 3 }));
  expect(engine.historyOps.length - writes).toBe(3);
  expect(store.taxYear(2025)?.amounts).toEqual({ "home.h.tax": 950, wages: 3 });

  store.setTaxpayer(undefined);
  expect(store.taxYear(2025)?.amounts).toEqual({ "home.h.tax": 950, wages: 1 });
  expect(engine.getModel("taxyear/2025/t1", TaxYear)?.amounts).toEqual({ wages: 3 });
});

test("a removed person takes what is theirs alone, in one step of undo", async () => {
  const { store, engine } = await withTaxpayers();
  const routes = () => [...engine.data.keys()];
  await store.saveTaxYear(yearOf({}));
  await store.saveTaxAddress(address("mine", "2020-01-01"));
  const others = routes().filter((route) => route !== "taxpayer/t1");
  store.setTaxpayer("t1");
  await store.saveTaxYear(yearOf({}));
  await store.saveTaxProfile(TaxProfile.fromJson({ updatedAt: at }));
  await store.saveTaxAddress(address("hers", "2020-01-01"));
  await store.savePaymentMark(TaxPaymentMark.fromJson({ txnId: "x", kind: "estimated", addedAt: at }));
  const all = routes().sort();
  await store.deleteTaxpayer("t1");
  expect(routes()).toEqual(others);
  expect(store.taxpayer).toBeUndefined();
  expect(store.taxAddresses.map(({ id }) => id)).toEqual(["mine"]);
  await engine.undo();
  expect(routes().sort()).toEqual(all);
});

test("when the chosen person is gone the household is shown, and nothing is saved for nobody", async () => {
  const { store, engine } = await withTaxpayers();
  store.setTaxpayer("t1");
  await engine.apply({ type: "delete", route: "taxpayer/t1", payload: {} });
  await store.saveTaxAddress(address("mine", "2020-01-01"));
  expect(store.taxAddresses[0]?.taxpayerId).toBeUndefined();
});

test("a payment that another person claims is no tax payment of the one who looks", async () => {
  const { store } = await withTaxpayers();
  const mark = (txnId: string, kind: string) =>
    TaxPaymentMark.fromJson({ txnId, kind, taxpayerId: "t2", addedAt: at });
  await store.savePaymentMark(mark("a", "estimated"));
  await store.savePaymentMark(mark("b", "notTax"));
  const kinds = () => [...store.paymentMarks].map(([txnId, { kind }]) => [txnId, kind]);
  const own = [
    ["a", "estimated"],
    ["b", "notTax"],
  ];
  expect(kinds()).toEqual(own);
  store.setTaxpayer("t1");
  expect(kinds()).toEqual([["a", "notTax"]]);
});
