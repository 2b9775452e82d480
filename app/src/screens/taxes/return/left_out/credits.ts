import { homeYears } from "../../../../tax/person/index.ts";
import type { LeftOut } from "./left_out.ts";
import { hasChildren, inWords, isEarning, mayBeAged, pretaxSavings, type WorkedYear } from "./worked_year.ts";

/** A credit or deduction that only lowers a tax, with who can have it. */
interface LowersTax {
  readonly name: string;
  /** What it mostly comes to, in dollars. */
  readonly worth: number;
  readonly concerns: (it: WorkedYear) => boolean;
}

const bothEarn = (it: WorkedYear) => isEarning(it) && (!it.isCouple || it.w2s.length > 1 || it.ownWork > 0);

const savesForRetirement = ({ w2s, retirement }: WorkedYear) =>
  w2s.some((w2) => pretaxSavings(w2) + w2.box12Amount("AA") + w2.box12Amount("BB") > 0) ||
  retirement.savers.some(({ contributions }) => contributions.traditional + contributions.roth > 0);

/** New electric cars have no credit above these incomes; below `carBuyers` hardly anybody has bought one. */
const carLimits = { single: 150_000, separate: 150_000, head: 225_000, joint: 300_000 };
const carBuyers = 60_000;

export const credits: readonly LowersTax[] = [
  {
    name: "child care",
    worth: 1200,
    concerns: (it) => hasChildren(it) && !it.isSeparate && it.federal.tax > 0 && bothEarn(it),
  },
  {
    name: "tuition",
    worth: 1100,
    // A part of it is paid out without any tax, but not to young people on a return of their own.
    concerns: (it) => {
      const { federal, isCouple, isSeparate } = it;
      const hasStudent = (federal.credits?.others ?? 0) > 0;
      if (isSeparate || federal.agi >= (isCouple ? 180_000 : 90_000)) return false;
      return hasStudent || (federal.tax > 0 && mayBeAged(it, 0, 34));
    },
  },
  {
    name: "retirement savings",
    worth: 200,
    concerns: (it) =>
      it.federal.tax > 0 &&
      it.federal.agi <= it.rules.credits.savers[it.federal.status] &&
      mayBeAged(it, 18) &&
      savesForRetirement(it),
  },
  {
    name: "solar panels and heat pumps",
    worth: 1000,
    concerns: ({ federal, person, year }) =>
      year <= 2025 && federal.tax > 0 && homeYears(person, year).length > 0,
  },
  {
    name: "an electric car",
    worth: 900,
    concerns: ({ federal: { tax, agi, status }, year }) =>
      year <= 2025 && tax > 0 && agi > carBuyers && agi <= carLimits[status],
  },
  {
    name: "foreign tax",
    worth: 50,
    concerns: ({ federal }) => federal.tax > 0 && federal.ordinaryDividends >= 1000,
  },
];

const hasNewDeductions = ({ federal, year }: WorkedYear) =>
  year >= 2025 && year <= 2028 && federal.taxableIncome > 0;

/** Up to the income at which nothing of the deduction for overtime is left. */
const mayHaveOvertime = (it: WorkedYear) =>
  hasNewDeductions(it) &&
  !it.isSeparate &&
  it.federal.wages > 0 &&
  it.federal.agi < (it.isCouple ? 550_000 : 275_000);

export const newDeductions: readonly LowersTax[] = [
  { name: "overtime", worth: 500, concerns: mayHaveOvertime },
  { name: "tips", worth: 500, concerns: mayHaveOvertime },
  {
    name: "the loan on a new car",
    worth: 300,
    concerns: (it) => hasNewDeductions(it) && it.federal.agi < (it.isCouple ? 250_000 : 150_000),
  },
];

/** "Credits for tuition and foreign tax.": one sentence with those that the year may have. */
export function oneSentence(begin: string, all: readonly LowersTax[]): LeftOut {
  const theirs = (it: WorkedYear) => all.filter(({ concerns }) => concerns(it));
  return {
    worth: (it) => Math.max(...theirs(it).map(({ worth }) => worth)),
    text: (it) => `${begin} for ${inWords(theirs(it).map(({ name }) => name))}.`,
    concerns: (it) => theirs(it).length > 0,
  };
}
