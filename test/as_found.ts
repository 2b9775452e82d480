import { afterAll, vi } from "vitest";

// Test files in Node share one world: each leaves its clock and its globals as it found them.
afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});
