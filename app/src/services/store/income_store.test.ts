import { expect, test } from "vitest";
import { PayStub, W2 } from "../../models/index.ts";
import { openStore } from "../testing/open_store.ts";

const addedAt = "2026-01-01T10:00:00";

test("W-2s and paystubs are listed from the newest, the highest wages of a year first", async () => {
  const { store } = await openStore();
  for (const [id, year, wages] of [
    ["a", 2024, 90000],
    ["b", 2025, 10000],
    ["c", 2025, 80000],
  ])
    await store.saveW2(
      W2.fromJson({ id, year, wages, employer: "Acme", federalWithheld: 0, states: [], addedAt }),
      undefined,
    );
  for (const payDate of ["2025-12-31", "2026-01-02", "2025-06-30"])
    await store.savePayStub(
      PayStub.fromJson({
        id: payDate,
        payDate,
        employer: "Acme",
        taxableWages: 1,
        federalWithheld: 0,
        addedAt,
      }),
      undefined,
    );
  expect(store.w2s.map(({ id }) => id)).toEqual(["c", "b", "a"]);
  expect(store.w2sFor(2025).map(({ id }) => id)).toEqual(["c", "b"]);
  expect(store.payStubsFor(2025).map(({ id }) => id)).toEqual(["2025-12-31", "2025-06-30"]);
});
