import { list, optional, record, text } from "orv_db";
import { renderToString } from "react-dom/server";
import { expect, test } from "vitest";
import { type DraftOf, useDraft } from "./use_draft.ts";

class Trip extends record("Trip", {
  id: text,
  name: text,
  notes: optional(text),
  stops: list(text),
  guests: optional(list(text)),
}) {}

test("a draft gives the record as it is stored: trimmed, and unset where it is empty and may be", () => {
  let draft: DraftOf<typeof Trip> | undefined;
  function Editor() {
    draft = useDraft(Trip, () => ({ id: "1", name: " Rome ", notes: "  ", stops: [], guests: [] }));
    return null;
  }
  renderToString(<Editor />);
  expect(draft?.text("notes").value).toBe("  ");
  expect(draft?.record().toJson()).toEqual({
    __dartModelType: "Trip",
    id: "1",
    name: "Rome",
    notes: null,
    stops: [],
    guests: null,
  });
});
