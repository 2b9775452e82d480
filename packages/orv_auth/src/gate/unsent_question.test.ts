import { expect, test } from "vitest";
import { unsentQuestion } from "./unsent_question.ts";

test.each([
  [1, 0, "One edit hasn’t reached Google Drive yet.", "so it would be lost."],
  [3, 0, "3 edits haven’t reached Google Drive yet.", "so they would be lost."],
  [2, 1, "2 edits and one receipt haven’t reached Google Drive yet.", "so they would be lost."],
])("%d edits and %d receipts: %s", (edits, receipts, start, end) => {
  const { text } = unsentQuestion(edits, receipts);
  expect(text.startsWith(start)).toBe(true);
  expect(text).toContain(end);
});
