import { expect, test } from "vitest";
import { interestCounted, looksLikePropertyTax } from "./home_deductions.ts";

test("the interest of main homes counts, and that of the second home with the most", () => {
  const home = (id: string, use: "main" | "second" | "other", interest: number) => ({ id, use, interest });
  const homes = [
    home("a", "second", 4000),
    home("b", "second", 9000),
    home("c", "second", 9000),
    home("d", "main", 10),
    home("e", "main", 20),
    home("f", "other", 99_000),
  ];
  expect(interestCounted(homes)).toEqual(new Set(["d", "e", "b"]));
  expect(interestCounted([home("f", "other", 99_000)])).toEqual(new Set());
});

test.each([
  [true, "WAKE COUNTY TAX COLLECTOR", undefined],
  [true, "City of Durham", undefined],
  [true, "Web payment 123", "Real Estate Taxes"],
  [false, "Web payment 123", "Taxes"],
  [false, "Countywide Plumbing", undefined],
  [false, "Wake County Clerk", "Property Tax"],
  [false, "NC Department of Revenue", "Property Tax"],
])("property tax, %s: “%s” in %s", (is, payee, category) => {
  expect(looksLikePropertyTax(payee, category)).toBe(is);
});
