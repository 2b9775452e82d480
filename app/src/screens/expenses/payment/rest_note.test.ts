import { expect, test } from "vitest";
import { restNote } from "./rest_note.ts";

test.each([
  [640, 640, 1, undefined],
  [640, 650, 1, undefined],
  [
    640,
    200,
    1,
    "The rest counts as taken off. To pay it later, make two services of it: one of $200 and one of $440.",
  ],
  [640, 200, 2, "The rest counts as taken off. To pay it later, untick what this payment doesn't cover."],
  [640, 0, 1, "The rest counts as taken off."],
])("of %d billed, %d are paid for %d services", (billed, charged, services, note) => {
  expect(restNote(billed, charged, services)).toBe(note);
});
