import { expect, test } from "vitest";
import { BonusItem } from "../../../insights/index.ts";
import { SignupBonus } from "../../../models/index.ts";
import { exampleCard } from "../../../models/testing/examples.ts";
import { deadlineText } from "./deadline_text.ts";

const today = Temporal.PlainDate.from("2026-03-15");

test.each([
  ["2026-03-14", 90, "Window closed 14 Mar 2026"],
  ["2026-03-15", 90, "Due today"],
  ["2026-03-16", 90, "1 day left · by 16 Mar"],
  ["2026-05-01", 90, "47 days left · by 1 May"],
  [undefined, 90, "Add the open date to count down"],
  [undefined, undefined, "No deadline"],
])("a bonus to earn by %s within %s days: %s", (day, withinDays, text) => {
  const deadline = day === undefined ? undefined : Temporal.PlainDate.from(day);
  const bonus = SignupBonus.fromJson({ id: "b", amount: 200, kind: "cash", status: "pending", withinDays });
  const item = new BonusItem({ card: exampleCard(), bonus, deadline, progress: undefined });
  expect(deadlineText(item, today)).toBe(text);
});
