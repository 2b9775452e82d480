import { expect, test } from "vitest";
import { exampleSale, type FederalExample, federalReturn } from "../testing/federal_example.ts";
import type { FederalReturn } from "./federal_return.ts";

/** Cases in which the law has a turn that is easily missed, with what each has to come to. */
const cases: readonly [
  what: string,
  FederalExample,
  figure: (it: FederalReturn) => number,
  expected: number,
][] = [
  [
    "the sale of the last rental frees the losses carried in",
    { year: 2025, wages: 200_000, amounts: { passiveCarryover: 40_000 }, sales: [exampleSale(100_000, {})] },
    (it) => it.rental,
    -40_000,
  ],
  [
    "returned depreciation leaves the room of the 15 % rate to other gains",
    { year: 2025, wages: 400_000, sales: [exampleSale(300_000, { returned: 100_000 })] },
    (it) => it.tax,
    161_577,
  ],
  [
    "the alternative minimum tax takes returned depreciation at 25 %",
    { year: 2026, wages: 100_000, sales: [exampleSale(600_000, { returned: 100_000 })] },
    (it) => it.amt.amt,
    14_266,
  ],
  [
    "a separate filer has half of the cap on state taxes, whatever shrinks it",
    { year: 2026, status: "separate", wages: 256_000, amounts: { stateTaxPaid: 50_000 } },
    (it) => it.parts.saltDeduction,
    19_675,
  ],
  [
    "who would lose by itemizing doesn't",
    { year: 2026, status: "joint", wages: 100_000, amounts: { mortgageInterest: 30_000, charity: 3000 } },
    (it) => it.deduction,
    34_200,
  ],
  [
    "the allowance for rental losses is measured before the IRA deduction",
    { year: 2025, wages: 125_000, retirement: { iraDeduction: 7000 }, rentalNets: [-20_000] },
    (it) => it.rental,
    -12_500,
  ],
];

test.each(cases)("%s", (_, example, figure, expected) => {
  expect(Math.round(figure(federalReturn(example)))).toBe(expected);
});
