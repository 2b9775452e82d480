import { expect, test, vi } from "vitest";
import { AppRelease } from "./app_release.ts";

test.each([
  ["America/New_York", "2026-12-15T16:53:16-05:00", "December 15, 2026 at 4:53 PM"],
  ["UTC", "2026-12-15T16:53:16-05:00", "December 15, 2026 at 9:53 PM"],
  ["UTC", "2026-03-05T00:05:00Z", "March 5, 2026 at 12:05 AM"],
  ["UTC", "2026-03-05T12:00:00Z", "March 5, 2026 at 12:00 PM"],
  ["UTC", "soon", "—"],
])("in %s, %s reads %s", (zone, text, formatted) => {
  vi.spyOn(Temporal.Now, "timeZoneId").mockReturnValue(zone);
  expect(new AppRelease("26.12.15.0", text).formattedReleasedAt).toBe(formatted);
});
