import { beforeEach, expect, test, vi } from "vitest";
import { FinanceEvent, FinanceStore } from "../index.ts";
import { MonarchOwnerPrefs } from "./monarch_owner_prefs.ts";

const store = (key: string, value: unknown) => localStorage.setItem(key, JSON.stringify(value));
const stored = (key: string) => JSON.parse(localStorage.getItem(key)!);

beforeEach(() => localStorage.clear());

test("begins with this month's money flow, and keeps each choice that it knows", () => {
  const first = FinanceStore.readPrefs();
  expect(first).toMatchObject({ kind: "flow", view: "breakdown", period: "thisMonth", compact: true });
  store("corvane.finances.prefs", { period: "thisCentury", rate: "week", compact: false });
  expect(FinanceStore.readPrefs()).toEqual({ ...first, rate: "week", compact: false });
});

test("changes one choice without touching what another tab has chosen", () => {
  FinanceStore.writePrefs({ kind: "netWorth" });
  FinanceStore.writePrefs({ rate: "day" });
  expect(FinanceStore.readPrefs()).toMatchObject({ kind: "netWorth", rate: "day" });
});

test("saves an event at the end, and loses none that it can't read", async () => {
  const broken = { id: "broken", date: "2026-03-05", label: 7 };
  store("corvane.finances.events", [{ id: "1", date: "2026-01-01", label: "Moved" }, broken]);
  const [moved] = FinanceStore.readEvents();
  const bought = FinanceEvent.create("2026-02-01", "Bought the house", new Set(["netWorth"]));
  await FinanceStore.saveEvent(bought);
  await FinanceStore.saveEvent(new FinanceEvent({ ...moved!, label: "Moved to DC" }));
  expect(FinanceStore.readEvents()).toEqual([bought, { ...moved, label: "Moved to DC" }]);
  await FinanceStore.deleteEvent(bought.id);
  expect(stored("corvane.finances.events")).toEqual([
    broken,
    { id: "1", date: "2026-01-01", label: "Moved to DC" },
  ]);
});

test("leaves an event what another tab has made of it since it was shown, and gone when it was deleted", async () => {
  const shown = FinanceEvent.create("2026-02-01", "Bought", new Set(["netWorth"]));
  await FinanceStore.saveEvent(shown);
  await Promise.all([
    FinanceStore.saveEvent(new FinanceEvent({ ...shown, label: "Bought the house" }), shown),
    FinanceStore.saveEvent(new FinanceEvent({ ...shown, only: undefined }), shown),
  ]);
  expect(FinanceStore.readEvents()).toEqual([{ ...shown, label: "Bought the house", only: undefined }]);
  await FinanceStore.deleteEvent(shown.id);
  await expect(FinanceStore.saveEvent(shown, shown)).rejects.toThrow("event");
  expect(FinanceStore.readEvents()).toEqual([]);
});

test.each([
  ["known lines and others", ["income", "moonlight"], ["income"]],
  ["no known line", ["moonlight"], []],
  ["all lines", undefined, undefined],
])("reads an event for %s", (_, only, lines) => {
  const event = FinanceEvent.fromJson({ id: "1", date: "2026-01-01", label: "Moved", only });
  expect(event?.only && [...event.only]).toEqual(lines);
});

test("says so when an event can't be stored", async () => {
  const full = vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
  await expect(FinanceStore.saveEvent(FinanceEvent.create("2026-01-01", "Moved"))).rejects.toThrow(
    "Free some",
  );
  full.mockRestore();
});

test("reads whose accounts are shown and what share is owned, also from where they stood before", () => {
  store("corvane.finances.prefs", { owners: ["ana", 7], businessShares: { b: 50, c: "all" } });
  expect([...MonarchOwnerPrefs.readOwners()]).toEqual(["ana"]);
  expect([...MonarchOwnerPrefs.readShares()]).toEqual([["b", 50]]);
  MonarchOwnerPrefs.writeOwners(new Set(["ben"]));
  MonarchOwnerPrefs.writeShares(new Map([["b", 25]]));
  expect([...MonarchOwnerPrefs.readOwners()]).toEqual(["ben"]);
  expect([...MonarchOwnerPrefs.readShares()]).toEqual([["b", 25]]);
});
