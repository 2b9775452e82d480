import { sum } from "platform";
import type { RetirementKind } from "../../../models/index.ts";
import { type FederalReturn, notInRefund, type StateReturn } from "../../../tax/index.ts";
import {
  drawnDown,
  effectiveW2s,
  federalYear,
  homeYears,
  isTraditional,
  type RetirementYear,
  rentalForms,
  soldProperties,
  spouseBirthDate,
  stateYear,
  type TaxPerson,
  wasLetBefore,
} from "../../../tax/person/index.ts";

/** A person's year as it was worked out. */
interface Worked {
  readonly person: TaxPerson;
  readonly year: number;
  readonly federal: FederalReturn;
  readonly retirement: RetirementYear;
  readonly states: readonly StateReturn[];
}

/** Something that the app doesn't work out, told to those whose taxes it may change. */
interface LeftOut {
  readonly text: string;
  readonly concerns: (year: Worked) => boolean;
}

const isCouple = ({ federal }: Worked) => federal.status === "joint";
const ageOf = ({ person, year }: Worked) => year - (person.profile?.birthDate?.year ?? year);
/** Of both of a couple; 0 where a birth date isn't known. */
const agesOf = (it: Worked): readonly number[] => [
  ageOf(it),
  ...(isCouple(it) ? [it.year - (spouseBirthDate(it.person, it.year)?.year ?? it.year)] : []),
];
const isRothKind = (kind: RetirementKind) => kind === "rothIra" || kind === "rothPlan";
const hasState = ({ states }: Worked, ...codes: string[]) =>
  states.some(({ state, rules }) => rules && (codes.length === 0 || codes.includes(state)));

const livedIn = ({ states }: Worked, code: string) =>
  states.some(({ state, residentDays }) => state === code && residentDays > 0);

/** As a sentence. */
const words = (key: keyof typeof notInRefund) => {
  const text = notInRefund[key];
  return `${text.charAt(0).toUpperCase()}${text.slice(1)}.`;
};

const homesIn = ({ person, year }: Worked) => homeYears(person, year);
const homesSoldIn = ({ person, year }: Worked) =>
  soldProperties(person, year).flatMap(({ business, sale }) => (business ? [] : [sale]));

/** From these wages on, by status, an additional Medicare tax is due. */
const medicareWages = { single: 200_000, head: 200_000, joint: 250_000, separate: 125_000 };

/** By the pages whose figures it touches; the return tells all of it. */
export const leftOut = {
  return: [
    {
      text: words("earnedIncomeCredit"),
      concerns: ({ federal }) =>
        federal.wages > 0 &&
        federal.status !== "separate" &&
        federal.agi < (federal.dependents > 0 ? 70_000 : 27_000),
    },
    {
      text: words("premiumCredit"),
      concerns: ({ federal }) => federal.wages === 0 && !federal.aged && federal.agi > 0,
    },
    {
      text: words("otherCredits"),
      concerns: ({ federal }) => federal.totalTax > 0,
    },
    {
      text: words("selfEmploymentTax"),
      concerns: ({ federal }) => federal.otherIncome > 0,
    },
    {
      text: words("medicareTax"),
      concerns: ({ federal }) => federal.wages > medicareWages[federal.status],
    },
    {
      text: words("newDeductions"),
      concerns: ({ federal, year }) => federal.wages > 0 && year >= 2025 && year <= 2028,
    },
    {
      text: words("blindness"),
      concerns: ({ federal }) => federal.aged && !federal.itemizes,
    },
    {
      text: "The smaller standard deduction of somebody whom another return names as a dependent.",
      concerns: (it) => it.person.taxpayer !== undefined && ageOf(it) < 24 && !it.federal.itemizes,
    },
    {
      text: "The limit of gifts by income.",
      concerns: ({ federal }) => federal.charity > Math.max(0, 0.2 * federal.agi),
    },
    {
      text: "When your spouse itemizes on a separate return, you have to, too. Here the larger deduction is taken.",
      concerns: ({ federal }) => federal.status === "separate" && !federal.itemizes,
    },
  ],
  retirement: [
    {
      text: "Whether traditional and Roth contributions together are within the limit: each is held against it alone.",
      concerns: ({ retirement }) =>
        retirement.savers.some(({ contributions: { traditional, roth } }) => traditional > 0 && roth > 0),
    },
    {
      text: "That no more can go into IRAs than was earned in the year.",
      concerns: ({ federal, retirement }) =>
        sum(retirement.savers, ({ contributions: { traditional, roth } }) => traditional + roth) >
        federal.wages,
    },
    {
      text: "The higher limits of SEP and SIMPLE IRAs: they are held against that of other IRAs.",
      concerns: ({ retirement }) =>
        retirement.accounts.some(
          ({ kind, contributed }) => (kind === "sepIra" || kind === "simpleIra") && contributed > 0,
        ),
    },
    {
      text: "The exceptions from the 10% tax on early withdrawals, such as those for a first home or medical costs.",
      concerns: ({ retirement }) => retirement.totals.earlyTax > 0,
    },
    {
      text: "Tax on what a Roth account earned, when it is taken out early.",
      concerns: (it) =>
        Math.min(...agesOf(it)) < 60 &&
        it.retirement.accounts.some(({ kind, taken }) => isRothKind(kind) && taken > 0),
    },
    {
      text: "The 6% a year on contributions over a limit, and the 25% on required withdrawals that weren't taken.",
      concerns: ({ retirement }) =>
        retirement.savers.some(({ contributions }) => contributions.rothExcess > 0) ||
        retirement.accounts.map((of) => drawnDown(retirement, of)).some((it) => it.taken < it.required - 1),
    },
    {
      text: "That a gift straight from an IRA to a charity isn't taxed, and still counts towards what has to be taken out.",
      concerns: (it) =>
        Math.max(...agesOf(it)) >= 70 && it.retirement.accounts.some(({ kind }) => isTraditional(kind)),
    },
  ],
  homes: [
    {
      text: "The limit of mortgage interest by debt: only that on the first $750,000 counts.",
      concerns: (it) => sum(homesIn(it), ({ loan }) => Math.abs(loan?.balance ?? 0)) > 750_000,
    },
    {
      text: "Points paid for a mortgage, which can be deducted, too.",
      concerns: (it) => homesIn(it).some(({ home, loan }) => loan && home.purchasedOn?.year === it.year),
    },
    {
      text: "A part of the exclusion for those who had to sell their home early, for work or their health.",
      concerns: (it) => homesSoldIn(it).some(({ excluded, note }) => excluded === 0 && note),
    },
    {
      text: "When only one of a couple lived in the home that was sold, half of the exclusion. Here it is all of it.",
      concerns: (it) => isCouple(it) && homesSoldIn(it).some(({ excluded }) => excluded > 250_000),
    },
  ],
  property: [
    {
      text: "Depreciation of furniture and appliances, and bonus depreciation: only buildings and improvements count.",
      concerns: ({ person, year }) => rentalForms(person, year).length > 0,
    },
    {
      text: "That a house which is let for the second time has lost some of its worth already: it depreciates anew.",
      concerns: ({ person, year }) =>
        rentalForms(person, year).some((it) => wasLetBefore(it.property, person)),
    },
    {
      text: "What a part that was bought later cost: it depreciates like the first one.",
      concerns: ({ person, year }) =>
        rentalForms(person, year).some(({ property }) => property.earlierOwners !== undefined),
    },
    {
      text: "What days of personal use take off a rental's expenses.",
      concerns: ({ person, year }) =>
        rentalForms(person, year).some(({ personalDays = 0 }) => personalDays > 0),
    },
  ],
  states: [
    {
      text: "The states' own credits, such as those for child care or college savings.",
      concerns: (it) => hasState(it),
    },
    {
      text: "South Carolina's credit for two earners: 0.7% of the lower one's wages, at most $350.",
      concerns: (it) => isCouple(it) && livedIn(it, "SC") && effectiveW2s(it.person, it.year).length > 1,
    },
    {
      text: "After a move, what has no day of its own, such as rent and pensions, is spread over the year.",
      concerns: ({ states }) => states.some(({ partYear }) => partYear),
    },
    {
      text: "Splitting the income of a couple on D.C.'s return, which can lower the tax.",
      concerns: (it) => isCouple(it) && hasState(it, "DC"),
    },
  ],
} as const satisfies { readonly [subject: string]: readonly LeftOut[] };
export type LeftOutSubject = keyof typeof leftOut;

/** What of these subjects isn't worked out and concerns this person's year. */
export function leftOutOf(
  person: TaxPerson,
  year: number,
  subjects: readonly LeftOutSubject[] = Object.keys(leftOut) as LeftOutSubject[],
): readonly string[] {
  const worked = {
    person,
    year,
    ...federalYear(person, year),
    states: stateYear(person, year),
  };
  const all: readonly LeftOut[] = subjects.flatMap((subject): readonly LeftOut[] => leftOut[subject]);
  return all.filter(({ concerns }) => concerns(worked)).map(({ text }) => text);
}
