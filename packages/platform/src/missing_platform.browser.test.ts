import { afterEach, expect, test, vi } from "vitest";
import { missingPlatform } from "./missing_platform.ts";

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test("nothing is missing here", () => {
  expect(missingPlatform()).toBeUndefined();
});

test("over plain HTTP it says which address to open", () => {
  vi.stubGlobal("isSecureContext", false);
  expect(missingPlatform()).toContain(
    `https:// or, on the computer that serves it, by http://localhost:${location.port}.`,
  );
});

test("with site data blocked it says where to allow it", () => {
  vi.spyOn(window, "localStorage", "get").mockImplementation(() => {
    throw new DOMException("Access is denied for this document.", "SecurityError");
  });
  expect(missingPlatform()).toContain("allow cookies and site data");
});

test("an old browser is to be updated, on an iPhone with its system", () => {
  vi.stubGlobal("BroadcastChannel", undefined);
  expect(missingPlatform()).toContain("open the app in a current Chrome");
  vi.stubGlobal("navigator", { standalone: false });
  expect(missingPlatform()).toContain("Update it in Settings → General → Software Update.");
});
