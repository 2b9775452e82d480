import type { BankMonth } from "../../../app/src/models/index.ts";
import { readBox } from "../../../app/src/next/bank/feed/merge/feed_box.ts";
import { mergeBoxes } from "../../../app/src/next/bank/feed/merge/merge_boxes.ts";
import { feedOf } from "../bank/feed_fetches.ts";
import { householdBank } from "../bank/household_bank.ts";
import { daysBefore } from "../days.ts";
import type { RecordsByRoute } from "./household_records.ts";

const none: readonly BankMonth[] = [];
const nothing = { account: () => undefined, balances: () => undefined, months: () => none };

/** What the bank feed has brought until a day: three months of transactions, and a balance for each week of them. */
export function feedRecords(today: string): RecordsByRoute {
  const fetchOn = feedOf(householdBank(today));
  const days = Array.from({ length: 13 }, (_, week) => daysBefore(today, 7 * (12 - week)));
  const boxes = days.map((day) => readBox(day, {}, { accounts: fetchOn(day, 7) }));
  return Object.fromEntries(mergeBoxes(boxes, nothing, Temporal.PlainDateTime.from(`${today}T07:00`)));
}
