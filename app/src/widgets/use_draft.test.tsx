import { amount, list, optional, record, text } from "orv_db";
import { renderToString } from "react-dom/server";
import { expect, test } from "vitest";
import { type DraftOf, useDraft } from "./use_draft.ts";

class Trip extends record("Trip", {
  id: text,
  name: text,
  cost: amount,
  budget: optional(amount),
  notes: optional(text),
  stops: list(text),
  guests: optional(list(text)),
}) {}

/** What an editor would show of the draft of this trip. */
function draftOf(cost: number | undefined) {
  let draft: DraftOf<typeof Trip> | undefined;
  function Editor() {
    draft = useDraft(Trip, () => ({
      id: "1",
      name: " Rome ",
      cost,
      budget: 900,
      notes: "  ",
      stops: [],
      guests: [],
    }));
    return null;
  }
  renderToString(<Editor />);
  return draft!;
}

test("a draft gives the record as it is stored: trimmed, and unset where it is empty and may be", () => {
  const draft = draftOf(800);
  expect(draft.text("notes").value).toBe("  ");
  expect(draft.record({ budget: undefined }).toJson()).toEqual({
    __dartModelType: "Trip",
    id: "1",
    name: "Rome",
    cost: 800,
    budget: null,
    notes: null,
    stops: [],
    guests: null,
  });
});

test("no record is made while a number is missing that it must have", () => {
  const draft = draftOf(undefined);
  expect(() => draft.record()).toThrow("The cost is missing");
  expect(draft.record({ cost: 0 }).cost).toBe(0);
});
