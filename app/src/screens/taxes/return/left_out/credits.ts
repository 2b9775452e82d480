import { hasNewDeductions, inWords, pretaxSavings } from "../../../../tax/index.ts";
import { homeYears } from "../../../../tax/person/index.ts";
import type { LeftOut } from "./left_out.ts";
import {
  canBeLowered,
  hasChildren,
  isEarning,
  isSoldiers,
  mayBeAged,
  type WorkedYear,
} from "./worked_year.ts";

/** A credit or deduction with who can have it, as long as there is tax for it to lower. */
interface LowersTax {
  readonly name: string;
  /** What it mostly comes to, in dollars. */
  readonly worth: number;
  readonly concerns: (it: WorkedYear) => boolean;
  /** Whether a part of it is paid out where there is no tax. */
  readonly isPaidOut?: (it: WorkedYear) => boolean;
}

const hasStudent = ({ federal }: WorkedYear) => (federal.credits?.others ?? 0) > 0;

const savesForRetirement = ({ w2s, retirement }: WorkedYear) =>
  w2s.some((w2) => pretaxSavings(w2) + w2.box12Amount("AA") + w2.box12Amount("BB") > 0) ||
  retirement.savers.some(({ contributions }) => contributions.traditional + contributions.roth > 0);

const mayImproveHome = ({ person, year }: WorkedYear) => year <= 2025 && homeYears(person, year).length > 0;

/** Above these incomes nobody gets a credit for an electric car; below `carBuyers` hardly anybody buys a new one. */
const carLimits = { single: 150_000, separate: 150_000, head: 225_000, joint: 300_000 };
const carBuyers = 60_000;

export const credits: readonly LowersTax[] = [
  {
    name: "child care",
    worth: 1200,
    concerns: (it) =>
      hasChildren(it) &&
      !it.isSeparate &&
      isEarning(it) &&
      (!it.isCouple || it.w2s.length > 1 || it.ownWork > 0),
  },
  {
    name: "tuition",
    worth: 1100,
    concerns: (it) =>
      !it.isSeparate &&
      it.federal.agi < (it.isCouple ? 180_000 : 90_000) &&
      (hasStudent(it) || mayBeAged(it, 0, 34)),
    isPaidOut: hasStudent,
  },
  {
    name: "retirement savings",
    worth: 200,
    concerns: (it) =>
      it.federal.agi <= it.rules.credits.savers[it.federal.status] &&
      mayBeAged(it, 18) &&
      savesForRetirement(it),
  },
  { name: "solar panels", worth: 1000, concerns: mayImproveHome },
  { name: "heat pumps", worth: 1000, concerns: mayImproveHome },
  {
    name: "an electric car",
    worth: 900,
    concerns: ({ federal: { agi, status }, year }) =>
      year <= 2025 && agi > carBuyers && agi <= carLimits[status],
  },
  {
    name: "foreign tax",
    worth: 50,
    concerns: ({ federal }) => federal.ordinaryDividends >= 1000,
  },
];

/** Until what the form says of them is typed. */
const mayHaveNewDeductions = ({ person, year }: WorkedYear) =>
  hasNewDeductions(year) && person.taxYears.get(year)?.amount("newDeductions") === undefined;

/** Up to the income at which nothing of the deduction for overtime is left. Soldiers are paid none. */
const mayHaveOvertime = (it: WorkedYear) =>
  mayHaveNewDeductions(it) &&
  !it.isSeparate &&
  it.w2s.some((w2) => w2.wages > 0 && !isSoldiers(w2)) &&
  it.federal.agi < (it.isCouple ? 550_000 : 275_000);

export const newDeductions: readonly LowersTax[] = [
  { name: "overtime", worth: 500, concerns: mayHaveOvertime },
  { name: "tips", worth: 500, concerns: mayHaveOvertime },
  {
    name: "the loan on a new car",
    worth: 300,
    concerns: (it) => mayHaveNewDeductions(it) && it.federal.agi < (it.isCouple ? 250_000 : 150_000),
  },
];

/** "The credit for tuition.", "Credits for tuition and foreign tax.": one sentence with those that the year may have. */
export function oneSentence(
  [one, several]: readonly [string, string],
  all: readonly LowersTax[],
  whatToDo = "",
): LeftOut {
  const theirs = (it: WorkedYear) =>
    all.filter(({ concerns, isPaidOut }) => concerns(it) && (canBeLowered(it) || isPaidOut?.(it)));
  return {
    worth: (it) => Math.max(...theirs(it).map(({ worth }) => worth)),
    text: (it) => {
      const names = theirs(it).map(({ name }) => name);
      return `${names.length === 1 ? one : several} for ${inWords(names)}${whatToDo}.`;
    },
    concerns: (it) => theirs(it).length > 0,
  };
}
