import { expect, test } from "vitest";
import { unsentQuestion } from "./unsent_question.ts";

test.each([
  [["edit"], "One edit hasn’t reached Google Drive yet.", "so it would be lost."],
  [["edit", "edit", "edit"], "3 edits haven’t reached Google Drive yet.", "so they would be lost."],
  [["receipt", "edit", "edit"], "2 edits and one receipt haven’t reached Google Drive yet.", "so they would"],
])("%j: %s", (kinds, start, end) => {
  const { text } = unsentQuestion(kinds);
  expect(text.startsWith(start)).toBe(true);
  expect(text).toContain(end);
});
