import { show } from "orv_ui/testing";
import { expect, test } from "vitest";
import { sees, seesNo, tap } from "../../../screens/testing/as_user.ts";
import { NextStore } from "../../store/next_store.ts";
import { openNextStore } from "../../testing/open_next_store.ts";
import { readBox } from "../feed/merge/feed_box.ts";
import { Institutions } from "./institutions.tsx";

test("all accounts of a bank come to the timeline by one tap, since the first day that it shows", async () => {
  const store = await openNextStore(NextStore.instance);
  show(<Institutions />);
  const seconds = (day: string) => Date.parse(`${day}T18:00Z`) / 1000;
  const account = (name: string, day: string) => ({
    id: name,
    name,
    org: { name: "Harbor Bank" },
    balance: 7,
    "balance-date": seconds("2026-08-01"),
    transactions: [{ id: "t", posted: seconds(day), amount: 7 }],
  });
  const accounts = [account("Checking", "2025-03-05"), account("Car Loan", "2025-04-06")];
  await store.outsideUndo((it) => it.takeBoxes([readBox("1", {}, { accounts })]));
  await tap("Add all 2 of Harbor Bank");
  await sees("Added 2 accounts of Harbor Bank to the timeline");
  const opened = () =>
    store.timeline.events.map(
      ({ name, holding, date, orEarlier }) => `${name} ${holding} ${date} ${orEarlier}`,
    );
  expect(opened()).toEqual(["Checking bank 2025-03-05 true", "Car Loan loan 2025-04-06 true"]);
  await seesNo(/Add all 2/);
  await tap("Undo");
  await sees("Add all 2 to the timeline");
  expect(opened()).toEqual([]);

  await tap("Add Checking to the timeline");
  await sees("That’s the first day that your bank shows. It may have been opened earlier.");
  await tap("Save");
  await expect.poll(opened).toEqual(["Checking bank 2025-03-05 true"]);
  const older = [account("Checking", "2024-02-03")]; // comes day by day
  await store.outsideUndo((it) => it.takeBoxes([readBox("2", {}, { accounts: older })]));
  expect(opened()).toEqual(["Checking bank 2024-02-03 true"]);
});
