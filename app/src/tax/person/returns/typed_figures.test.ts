import { expect, test } from "vitest";
import { type FilingStatus, TaxYear, type W2 } from "../../../models/index.ts";
import { examplePerson } from "../../testing/example_person.ts";
import { exampleW2 } from "../../testing/federal_example.ts";
import { livedIn } from "../../testing/life_example.ts";
import type { TaxPerson } from "../tax_person.ts";
import { federalYear, stateYear } from "./year_returns.ts";

const updatedAt = Temporal.PlainDateTime.from("2026-02-01");

interface Life extends Partial<TaxPerson> {
  readonly status?: FilingStatus;
  readonly amounts?: { readonly [key: string]: number };
  readonly wages?: readonly Partial<W2>[];
}

/** Somebody in North Carolina in 2025, with what they typed. */
const whoTyped = ({ status = "single", amounts = {}, wages = [{ wages: 60_000 }], ...life }: Life) =>
  examplePerson({
    hasBank: false,
    addresses: [livedIn("NC", "2010-01-01")],
    taxYears: new Map([[2025, new TaxYear({ year: 2025, filingStatus: status, amounts, updatedAt })]]),
    w2s: wages.map((it, i) => exampleW2({ id: `${i}`, employer: `Employer ${i}`, ...it })),
    ...life,
  });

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
  // 45,845, which the tax table takes as 45,825; the state takes it back out.
  ["a state's refund", { stateTaxRefund: 1595 }, { federal: 5261, NC: 2008 }],
];

test.each(parts)("%s counts, typed alone", (_, amounts, taxes) => {
  expect(taxesOf(whoTyped({ amounts }))).toEqual(taxes);
});

test("what a state was sent as estimates is deducted from the federal income without being typed again", () => {
  const amounts = { mortgageInterest: 15_000, "state.NC.estimated": 2000 };
  const deducted = (more: Life["amounts"]) =>
    federalYear(whoTyped({ amounts: { ...amounts, ...more } }), 2025).federal.deduction;
  expect(deducted({})).toBe(17_000);
  // With last year's balance of 300.
  expect(deducted({ stateTaxPaid: 2300 })).toBe(17_300);
});

/** 20,000 on a 1099-R that was typed, beside wages of 60,000: taxed, and what an early withdrawal costs on top. */
test.each<[string, { readonly [box: string]: number }, number, number]>([
  ["code 1", { code: 1 }, 20_000, 2000],
  ["code 1 and an exception", { code: 2 }, 20_000, 0],
  ["code 2, for having left the job at 55 or later", { code: 3 }, 20_000, 0],
  ["code G, for a rollover", { code: 4 }, 0, 0],
  ["code J, for a Roth IRA of which 3,000 had been earned", { code: 5, taxable: 3000 }, 3000, 300],
  ["code S, for a new SIMPLE IRA", { code: 6 }, 20_000, 5000],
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
