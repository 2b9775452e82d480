import { afterEach, expect, test, vi } from "vitest";
import { missingPlatform } from "./missing_platform.ts";

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test("nothing is missing here", async () => {
  expect(await missingPlatform()).toBeUndefined();
});

test("over plain HTTP it says which address to open", async () => {
  vi.stubGlobal("isSecureContext", false);
  expect(await missingPlatform()).toContain(
    `https:// or, on the computer that serves it, by http://localhost:${location.port}.`,
  );
});

test("with site data blocked it says where to allow it", async () => {
  vi.spyOn(window, "localStorage", "get").mockImplementation(() => {
    throw new DOMException("Access is denied for this document.", "SecurityError");
  });
  expect(await missingPlatform()).toContain("allow cookies and site data");
});

test("an old browser is told apart", async () => {
  vi.stubGlobal("BroadcastChannel", undefined);
  expect(await missingPlatform()).toContain("Update it");
});
