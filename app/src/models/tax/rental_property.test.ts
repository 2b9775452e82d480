import { expect, test } from "vitest";
import { RentalProperty } from "./rental_property.ts";

test.each([
  [300_000, 60_000, null, 240_000, false],
  [300_000, 60_000, 250_000, 200_000, true],
  [300_000, 60_000, 500_000, 240_000, false],
  [300_000, null, 250_000, undefined, false],
  [300_000, 300_000, null, undefined, false],
  [0, 0, 250_000, undefined, false],
])(
  "price %d, land %s, worth at conversion %s: basis %s",
  (purchasePrice, landValue, value, basis, fromValue) => {
    const rental = RentalProperty.fromJson({
      id: "r",
      name: "Elm Street",
      state: "NC",
      purchasePrice,
      landValue,
      valueAtConversion: value,
      addedAt: "2024-01-01",
    });
    expect(rental.buildingBasis).toBe(basis);
    expect(rental.basisFromValue).toBe(fromValue);
  },
);
