import { expect, test } from "vitest";
import { orderedAccountGroups } from "./accounts_layout.ts";

test("stored groups come first, once each; unknown names are left out", () => {
  expect(orderedAccountGroups(["loan", "loan", "boats", "bank"])).toEqual([
    "loan",
    "bank",
    "creditCard",
    "investment",
    "retirement",
    "realEstate",
  ]);
  expect(orderedAccountGroups()[0]).toBe("bank");
});
