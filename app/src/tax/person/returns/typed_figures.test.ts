import { expect, test } from "vitest";
import {
  type FilingStatus,
  type HsaCoverage,
  TaxPaymentMark,
  TaxProfile,
  TaxYear,
  type W2,
} from "../../../models/index.ts";
import { exampleTxn } from "../../../monarch/testing/examples.ts";
import { examplePerson } from "../../testing/example_person.ts";
import { exampleW2 } from "../../testing/federal_example.ts";
import { day, livedIn } from "../../testing/life_example.ts";
import type { TaxPerson } from "../tax_person.ts";
import { federalYear, stateYear } from "./year_returns.ts";

const updatedAt = Temporal.PlainDateTime.from("2026-02-01");

interface Life extends Partial<TaxPerson> {
  /** Of both, for a couple. */
  readonly born?: readonly string[];
  readonly hsa?: HsaCoverage;
  readonly status?: FilingStatus;
  readonly amounts?: { readonly [key: string]: number };
  readonly wages?: readonly Partial<W2>[];
}

/** Somebody in North Carolina in 2025, with what they typed. */
function whoTyped({ status = "single", amounts = {}, wages = [{ wages: 60_000 }], ...more }: Life) {
  const { born = [], hsa, ...life } = more;
  const [birthDate, spouseBirthDate] = born.map(day);
  return examplePerson({
    hasBank: false,
    profile: new TaxProfile({ birthDate, spouseBirthDate, updatedAt }),
    addresses: [livedIn("NC", "2010-01-01")],
    taxYears: new Map([
      [2025, new TaxYear({ year: 2025, filingStatus: status, hsaCoverage: hsa, amounts, updatedAt })],
    ]),
    w2s: wages.map((it, i) => exampleW2({ id: `${i}`, employer: `Employer ${i}`, ...it })),
    ...life,
  });
}

const taxesOf = (person: TaxPerson) => ({
  federal: Math.round(federalYear(person, 2025).federal.totalTax),
  NC: Math.round(stateYear(person, 2025)[0]?.tax ?? 0),
});

/** With wages of 60,000 alone: 5,075 (on 44,250), and 4.25 % × 47,250 = 2,008 for North Carolina. */
const parts: readonly [string, Life["amounts"], ReturnType<typeof taxesOf>][] = [
  // 44,250 + 2,000 at 12 %; the state leaves them out.
  ["U.S. interest", { usInterest: 2000 }, { federal: 5315, NC: 2008 }],
  ["U.S. interest within all of it", { usInterest: 2000, interest: 3000 }, { federal: 5435, NC: 2051 }],
  // All of it within 48,350 of income, where it costs nothing: only the state taxes it.
  ["qualified dividends", { qualifiedDividends: 3000 }, { federal: 5075, NC: 2136 }],
  // 4,100 of it within 48,350, 900 above at 15 %.
  ["a long-term gain", { longTermGains: 5000 }, { federal: 5210, NC: 2221 }],
  // The 2,000 that are left of the gain are within 48,350; a short-term loss of 3,000 took the rest.
  [
    "a long-term gain beside a loss",
    { longTermGains: 5000, capitalGains: 2000 },
    { federal: 5075, NC: 2093 },
  ],
  // 42,250; no state takes it.
  ["overtime", { newDeductions: 2000 }, { federal: 4835, NC: 2008 }],
  // 55,000 − 15,750 = 39,250, and 4.25 % × 42,250.
  ["a loss of work of one's own", { otherIncome: -5000, stateTaxRefund: 300 }, { federal: 4475, NC: 1796 }],
  // 45,845, which the tax table takes as 45,825; the state takes it back out.
  ["a state's refund", { stateTaxRefund: 1595 }, { federal: 5261, NC: 2008 }],
];

test.each(parts)("%s counts, typed alone", (_, amounts, taxes) => {
  expect(taxesOf(whoTyped({ amounts }))).toEqual(taxes);
});

test("what a state was sent as estimates is deducted from the federal income without being typed again", () => {
  const amounts = { mortgageInterest: 15_000, "state.NC.estimated": 2000 };
  const deducted = (more: Life["amounts"], paid = {}) => {
    const person = { ...whoTyped({ amounts: { ...amounts, ...more } }), ...paid };
    return federalYear(person, 2025).federal.deduction;
  };
  expect(deducted({})).toBe(17_000);
  // With last year's balance of 300, typed or said of what the bank saw.
  expect(deducted({ stateTaxPaid: 2300 })).toBe(17_300);
  const said = (kind: "priorYear" | "estimated", amount: number, ...days: readonly string[]) => ({
    payments: days.map((date) => exampleTxn({ id: date, date, amount: -amount, merchant: "NC DOR" })),
    paymentMarks: new Map(
      days.map((txnId) => [txnId, new TaxPaymentMark({ txnId, kind, addedAt: updatedAt })]),
    ),
  });
  expect(deducted({}, said("priorYear", 300, "2025-04-14"))).toBe(17_300);
  // January's is deducted in the year after.
  expect(deducted({}, said("estimated", 500, "2025-04-14", "2025-06-13", "2025-09-12", "2026-01-13"))).toBe(
    16_500,
  );
});

/** 20,000 on a 1099-R that was typed, beside wages of 60,000: taxed, and what an early withdrawal costs on top. */
test.each<[string, { readonly [box: string]: number }, number, number]>([
  ["code 1", { code: 1 }, 20_000, 2000],
  ["code 1 and an exception", { code: 2 }, 20_000, 0],
  ["code 2, for having left the job at 55 or later", { code: 3 }, 20_000, 0],
  ["code G, for a rollover", { code: 4 }, 0, 0],
  ["code J, for a Roth IRA of which 3,000 had been earned", { code: 5, taxable: 3000 }, 3000, 300],
  ["code S, for a new SIMPLE IRA", { code: 6 }, 20_000, 5000],
  ["code 2 for a backdoor Roth, typed as it came", { code: 7, taxable: 20_000 }, 0, 0],
  ["code 2 for a backdoor Roth beside other IRAs, as Form 8606 has it", { code: 7, taxable: 300 }, 300, 0],
])("a 1099-R with %s", (_, boxes, taxable, earlyTax) => {
  const typed = Object.entries(boxes).map(([box, amount]) => [`1099r.r~1.${box}`, amount]);
  const taxYear = new TaxYear({
    year: 2025,
    amounts: { "1099r.r~1.gross": 20_000, ...Object.fromEntries(typed) },
    payers: { "r~1": "Old Mill" },
    updatedAt,
  });
  const { totals } = federalYear(whoTyped({ taxYears: new Map([[2025, taxYear]]) }), 2025).retirement;
  expect([totals.taxable, totals.earlyTax]).toEqual([taxable, earlyTax]);
});

/** Two employers, each with the same codes in box 12. */
const halves = (box12: { readonly [code: string]: number }): Life["wages"] => [
  { wages: 30_000, box12 },
  { wages: 30_000, box12 },
];

const twoJobs: Life = {
  born: ["1990-01-01"],
  wages: [{ wages: 100_000 }, { wages: 90_000, box12: { D: 10_000 } }],
};

/** Two employers withhold 6,200 each, and 10,918.20 is all that one person owes. */
test.each<[string, Life, number]>([
  ["one person", twoJobs, 1481.8],
  ["a couple, each of whom may have one", { ...twoJobs, status: "joint" }, 0],
  [
    "somebody whose spouse has retired",
    {
      ...twoJobs,
      status: "joint",
      profile: new TaxProfile({ spouseRetiredOn: day("2020-01-01"), updatedAt }),
    },
    1481.8,
  ],
  [
    "one person with two W-2s of the same employer",
    { wages: twoJobs.wages!.map((it) => ({ ...it, employer: "Acme" })) },
    0,
  ],
])("Social Security tax beyond the year's limit comes back to %s", (_, life, excess) => {
  const { federal } = federalYear(whoTyped(life), 2025);
  expect([federal.excessSocialSecurity, federal.payments]).toEqual([excess, excess]);
});

/** Wages of 60,000 in all, of which more went into plans than may stay untaxed. */
test.each<[string, Life, number]>([
  // 28,000 less 23,500
  ["401(k)s at 35", { born: ["1990-01-01"], wages: halves({ D: 14_000 }) }, 4500],
  ["401(k)s at 55", { born: ["1970-01-01"], wages: halves({ D: 14_000 }) }, 0],
  [
    "401(k)s, half of it in Roths, which were taxed",
    { born: ["1990-01-01"], wages: halves({ D: 8000, AA: 8000 }) },
    0,
  ],
  [
    "an HSA for one person",
    { born: ["1990-01-01"], hsa: "self", wages: [{ wages: 60_000, hsaContributions: 5000 }] },
    700,
  ],
  [
    "an HSA of somebody who may be 55",
    { hsa: "self", wages: [{ wages: 60_000, hsaContributions: 5000 }] },
    0,
  ],
  ["an HSA of which nobody said for whom", { wages: [{ wages: 60_000, hsaContributions: 5000 }] }, 0],
])("what pay put into %s beyond the limit is income", (_, life, taxed) => {
  expect(federalYear(whoTyped(life), 2025).federal.agi).toBe(60_000 + taxed);
});

/** 9,550 that a couple of 50 and 58 put in are within 8,550 and the elder's 1,000, if these are in the elder's own HSA. */
test.each([
  [{}, 1000],
  [{ "hsa.spouseCatchUp": 1 }, 0],
])("a spouse's HSA catch-up counts in that spouse's own HSA: %o", (answer, excess) => {
  const couple = { status: "joint", born: ["1975-01-01", "1967-01-01"], hsa: "family" } as const;
  const { hsa } = federalYear(whoTyped({ ...couple, amounts: { hsaDirect: 9550, ...answer } }), 2025).federal;
  expect(hsa?.excess).toBe(excess);
});

/** 90,000 less a couple's 31,500 are 58,500: 2,385 and 12 % of what is above 23,850, less 2,200 for the child. */
test.each([
  ["the year after a joint return, as answered", { 2024: "joint", 2025: "survivingSpouse" }, 4346],
  ["the next one, which nobody has answered yet", { 2023: "joint", 2024: "survivingSpouse" }, 4346],
  ["the year after the first one known here", { 2024: "survivingSpouse" }, 4346],
  // 90,000 less 23,625 are 66,375, of which 1,525 are taxed at 22 %.
  ["the third, as a head of household", { 2022: "joint", 2023: "survivingSpouse" }, 5578],
] as const)("a widow with a child has a couple's brackets in %s", (_, answers, tax) => {
  const taxYears = Object.entries(answers).map(([year, status]) => {
    const survivingSpouse = status === "survivingSpouse";
    const filingStatus = survivingSpouse ? "head" : status;
    const family = { dependents: 1, childrenUnder17: 1, amounts: {}, updatedAt };
    return [
      Number(year),
      new TaxYear({ year: Number(year), filingStatus, survivingSpouse, ...family }),
    ] as const;
  });
  const widow = whoTyped({ wages: [{ wages: 90_000 }], taxYears: new Map(taxYears) });
  expect(taxesOf(widow).federal).toBe(tax);
});

const military = { "1099r.r~1.gov": 1, "1099r.r~1.military": 1 };

/** Somebody who lives on a pension of 42,000 that they typed, in 2025. */
test.each([
  // 4.25 % of 42,000 less 12,750
  ["NC", "1980-01-01", {}, 1243],
  ["NC", "1980-01-01", military, 0],
  // 42,000 less 3,000 and the federal 15,750 but for 750 are 24,000: 428.40 and 6 % of 6,160
  ["SC", "1980-01-01", {}, 798],
  ["SC", "1980-01-01", military, 0],
] as const)("in %s, born in %s, a pension with %o costs", (state, born, answers, tax) => {
  const taxYear = new TaxYear({
    year: 2025,
    filingStatus: "single",
    amounts: { "1099r.r~1.gross": 42_000, "1099r.r~1.code": 3, ...answers },
    payers: { "r~1": "DFAS" },
    updatedAt,
  });
  const life = { born: [born], wages: [], addresses: [livedIn(state, "2010-01-01")] };
  const [home] = stateYear(whoTyped({ ...life, taxYears: new Map([[2025, taxYear]]) }), 2025);
  expect(Math.round(home!.tax)).toBe(tax);
});

/** 42,000 of two pensions less 30,000 are 12,000, of which S.C. leaves up to 3,000 of each one's untaxed. */
test.each([
  ["both are his", {}, 163], // 3 % of 9,000 less 3,560
  ["each has one", { "1099r.r~2.spouses": 1 }, 73], // 3 % of 6,000 less 3,560
])("of a couple of 62 and 60 in South Carolina, %s", (_, answers, tax) => {
  const taxYear = new TaxYear({
    year: 2025,
    filingStatus: "joint",
    amounts: { "1099r.r~1.gross": 24_000, "1099r.r~2.gross": 18_000, ...answers },
    payers: { "r~1": "Acme", "r~2": "Beta" },
    updatedAt,
  });
  const life = { born: ["1963-03-05", "1965-04-07"], wages: [], addresses: [livedIn("SC", "2018-05-01")] };
  const [home] = stateYear(whoTyped({ ...life, taxYears: new Map([[2025, taxYear]]) }), 2025);
  expect(Math.round(home!.tax)).toBe(tax);
});
