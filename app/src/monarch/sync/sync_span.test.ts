import { expect, test } from "vitest";
import { planSync, type SyncSpan } from "./sync_span.ts";

const notes = (lastSync: string, syncedFrom: string | undefined = "2023-01-01") => ({
  lastSync: Temporal.PlainDateTime.from(lastSync),
  syncedFrom,
});

test.each<[string, string, SyncSpan, object, string, string, boolean]>([
  ["the first one", "2025-03-15", "recent", {}, "2023-01-01", "2025-03-31", true],
  ["a recent one", "2025-03-15", "recent", notes("2025-03-15"), "2025-01-01", "2025-03-31", false],
  [
    "one from 60 days back in a third month",
    "2025-03-01",
    "recent",
    notes("2025-03-01"),
    "2024-12-01",
    "2025-03-31",
    false,
  ],
  ["a year", "2025-03-15", "year", notes("2025-03-15"), "2024-03-01", "2025-03-31", false],
  ["everything", "2025-03-15", "all", notes("2025-03-15"), "2023-01-01", "2025-03-31", true],
  [
    "one after a summer without",
    "2025-10-15",
    "recent",
    notes("2025-06-10"),
    "2025-05-01",
    "2025-10-31",
    false,
  ],
  ["one in a new year", "2026-01-02", "recent", notes("2025-12-30"), "2025-11-01", "2026-01-31", false],
  ["one after years without", "2028-01-02", "recent", notes("2025-01-30"), "2026-01-01", "2028-01-31", false],
  [
    "one over a part",
    "2025-03-15",
    "recent",
    notes("2025-03-15", "2024-01-01"),
    "2023-01-01",
    "2025-03-31",
    true,
  ],
  [
    "one after a file was lost",
    "2025-03-15",
    "recent",
    { ...notes("2025-03-15"), syncedFrom: undefined },
    "2023-01-01",
    "2025-03-31",
    true,
  ],
])("%s, on %s, asks for whole months", (_, today, span, kept, from, to, isFull) => {
  expect(planSync(span, kept, Temporal.PlainDate.from(today))).toEqual({ from, to, isFull });
});
