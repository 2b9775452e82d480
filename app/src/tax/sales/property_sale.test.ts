import { expect, test } from "vitest";
import { day } from "../testing/life_example.ts";
import { propertySale, type SaleFacts } from "./property_sale.ts";
import { gainTotals, isLongTerm } from "./sale_lots.ts";

const rental: SaleFacts = {
  acquired: day("2015-06-01"),
  sold: day("2024-06-01"),
  business: true,
  status: "single",
  lived: [],
  purchasePrice: 200_000,
  improvements: 20_000,
  depreciation: 30_000,
  salePrice: 300_000,
  saleCosts: 18_000,
  share: 1,
};
const home: SaleFacts = { ...rental, business: false, depreciation: 0, salePrice: 900_000 };
const livedFrom = (from: string, to: string) => [{ from: day(from), to: day(to) }];

test("a rental sold at a gain, by its owner and by the owner of a half", () => {
  const whole = { realized: 282_000, basis: 190_000, gain: 92_000, unrecaptured1250: 30_000 };
  expect(propertySale(rental)).toEqual({
    ...whole,
    excluded: 0,
    note: undefined,
    taxableGain: 92_000,
    longTerm: true,
    businessLoss: 0,
  });
  expect(propertySale({ ...rental, share: 0.5 })).toMatchObject({
    realized: 141_000,
    basis: 95_000,
    gain: 46_000,
    unrecaptured1250: 15_000,
    taxableGain: 46_000,
  });
});

test.each([
  ["a rental's counts", {}, -28_000],
  ["from what it was worth when it became one, if that was less", { lossBasis: 180_000 }, -8000],
  ["not at all when it is gone by that worth", { lossBasis: 150_000 }, 0],
  ["a home's doesn't", { business: false }, 0],
  ["an inherited one's does", { business: false, isInherited: true }, -28_000],
  [
    "but not once the heir has lived there",
    { business: false, isInherited: true, lived: livedFrom("2016-01-01", "2016-05-31") },
    0,
  ],
])("a loss: %s", (_, facts, businessLoss) => {
  const sale = propertySale({ ...rental, salePrice: 180_000, ...facts });
  expect(sale).toMatchObject({ gain: -28_000, businessLoss, taxableGain: 0, unrecaptured1250: 0 });
});

const forOne = expect.stringContaining("One person leaves up to $250,000 untaxed");
const tooShort = "Not owned and lived in for two of the five years before the sale, so no exclusion";
test.each([
  ["up to the limit of one person", { lived: livedFrom("2015-06-01", "2024-06-01") }, 250_000, forOne],
  ["of a couple", { lived: livedFrom("2015-06-01", "2024-06-01"), status: "joint" }, 500_000, undefined],
  [
    "of somebody whose spouse has just died",
    { lived: livedFrom("2015-06-01", "2024-06-01"), widowed: true },
    500_000,
    expect.stringContaining("The half inherited from your spouse"),
  ],
  ["two years across two springs", { lived: livedFrom("2022-03-13", "2024-03-12") }, 250_000, forOne],
  ["24 full months, to the day", { lived: livedFrom("2020-06-01", "2022-05-31") }, 250_000, forOne],
  ["a day less", { lived: livedFrom("2020-06-02", "2022-05-31") }, 0, tooShort],
  ["lived there too long ago", { lived: livedFrom("2015-06-01", "2020-06-01") }, 0, tooShort],
  [
    "owned for less than two years",
    { acquired: day("2022-06-03"), lived: livedFrom("2022-06-03", "2024-06-01") },
    0,
    tooShort,
  ],
  [
    "two times there without a day in between",
    { lived: [...livedFrom("2018-01-01", "2021-05-31"), ...livedFrom("2021-06-01", "2024-06-01")] },
    250_000,
    forOne,
  ],
] as const)("what the sale of a home leaves untaxed: %s", (_, facts, excluded, note) => {
  const acquired = facts.lived[0]!.from;
  expect(propertySale({ ...home, acquired, ...facts })).toMatchObject({ excluded, note });
});

test("years of letting before the last time there shorten what is left untaxed, years after it don't", () => {
  const facts = { ...home, acquired: day("2016-07-01"), sold: day("2024-07-01"), salePrice: 338_000 };
  // 1,826 of 2,922 days were spent elsewhere, so that 37.5% of the gain of 100,000 qualifies.
  const letFirst = propertySale({ ...facts, lived: livedFrom("2021-07-01", "2024-07-01") });
  expect(letFirst.excluded).toBeCloseTo((100_000 * 1096) / 2922, 6);
  expect(letFirst.note).toBe(
    "37.5% of the gain qualifies: time it was not your home before you last lived there does not",
  );
  const letLast = propertySale({ ...facts, lived: livedFrom("2016-07-01", "2021-12-31") });
  expect(letLast).toMatchObject({ excluded: 100_000, note: undefined });
  // Depreciation that comes back is taxed all the same.
  const depreciated = propertySale({
    ...facts,
    depreciation: 30_000,
    lived: livedFrom("2016-07-01", "2021-12-31"),
  });
  expect(depreciated).toMatchObject({ gain: 130_000, unrecaptured1250: 30_000, excluded: 100_000 });
});

test.each([
  ["2023-03-15", "2024-03-15", false],
  ["2023-03-15", "2024-03-16", true],
  ["2024-02-29", "2025-02-28", false],
  ["2024-02-29", "2025-03-01", true],
])("bought on %s and sold on %s: long term %s", (acquired, sold, long) => {
  expect(isLongTerm(day(acquired), day(sold))).toBe(long);
});

test("gains are summed by how long each lot was held, without those of unknown cost or age", () => {
  const lot = { acquired: day("2020-01-01"), basis: 100, proceeds: 150, sold: day("2024-05-01") };
  const lots = [
    lot,
    { ...lot, acquired: day("2024-01-01"), proceeds: 80 },
    { ...lot, basis: undefined },
    { ...lot, acquired: undefined },
  ];
  expect(gainTotals(lots)).toEqual({ count: 2, longTerm: 50, shortTerm: -20 });
});
