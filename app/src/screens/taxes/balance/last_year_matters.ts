import { sumMoney } from "platform";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { employerKey, wholeDollars } from "../../../tax/index.ts";
import {
  answersTakenFrom,
  carriedIn,
  isTypedWithGains,
  noW2Key,
  type TaxPerson,
  w2Checks,
} from "../../../tax/person/index.ts";
import { saveAmounts } from "../parts/save_amounts.ts";
import { editW2 } from "../profile/w2s/edit_w2.tsx";
import { countIt, type OpenMatter } from "./open_matter.ts";

/** What the year before tells of a year, and nobody has said of that one yet. */
export const lastYearMatters = (person: TaxPerson, year: number): readonly OpenMatter[] => [
  ...takenAnswers(person, year),
  ...lossesCarriedIn(person, year),
  ...payersOfLastYear(person, year),
  ...employersOfLastYear(person, year),
];

function takenAnswers({ taxYears }: TaxPerson, year: number): readonly OpenMatter[] {
  const from = answersTakenFrom(taxYears, year);
  return from
    ? [
        {
          text: `Who files, and for whom, is taken from ${from}`,
          place: { section: "profile", about: "filing" },
        },
      ]
    : [];
}

const carriedLosses = {
  sales: {
    inputs: ["shortLossCarried", "longLossCarried"],
    what: "a loss on sales",
    isElsewhere: isTypedWithGains,
  },
  rentals: { inputs: ["passiveCarryover"], what: "a loss on rentals", isElsewhere: undefined },
  business: { inputs: ["qbiCarryover"], what: "a business loss (QBI)", isElsewhere: undefined },
} as const;

/** What last year's return left for this one, until it is typed. While this one runs, that return can still change. */
function lossesCarriedIn(person: TaxPerson, year: number): readonly OpenMatter[] {
  if (year >= person.today.year) return [];
  const typed = (key: string) => person.taxYears.get(year)?.amount(key);
  return Object.values(carriedLosses).flatMap(({ inputs, what, isElsewhere }) => {
    const amounts = inputs.map((input): [string, number] => [input, carriedIn(person, year, input)]);
    const total = sumMoney(amounts, ([, amount]) => amount);
    const isTyped = inputs.some((input) => typed(input) !== undefined);
    if (total < 0.5 || isTyped || isElsewhere?.(person, year)) return [];
    const loss = `${what} of ${wholeDollars(total)}`;
    return [
      {
        text: `${year - 1} left ${loss} for ${year}`,
        answer: countIt(loss, () => saveAmounts(year, Object.fromEntries(amounts))),
      },
    ];
  });
}

/** Nobody sees what they pay, so that the year would be complete without it. */
function payersOfLastYear({ taxYears }: TaxPerson, year: number): readonly OpenMatter[] {
  const before = taxYears.get(year - 1)?.payers ?? {};
  const names = Object.values(before).map(String);
  if (names.length === 0 || taxYears.get(year)?.payers) return [];
  return [
    {
      text: `${names.join(", ")} sent ${names.length === 1 ? "a form" : "forms"} for ${year - 1}, and may again`,
      answer: {
        label: "Add",
        done: "Added",
        save: () =>
          CorvaneStore.instance.editTaxYear(year, (it) =>
            it.copyWith({ payers: { ...before, ...it.payers } }),
          ),
      },
    },
  ];
}

/** Of an employer without a job on the timeline, nobody knows whether another W-2 comes. */
export function employersOfLastYear(person: TaxPerson, year: number): readonly OpenMatter[] {
  const { employers, others } = w2Checks(person, year);
  const known = [...employers.map(({ job }) => job), ...others.map(({ w2 }) => w2)];
  const isKnown = (employer: string) =>
    known.some((it) => employerKey(it.employer) === employerKey(employer));
  const isOver = (employer: string) => person.taxYears.get(year)?.amount(noW2From(employer)) === 1;
  const open = w2Checks(person, year - 1)
    .others.map(({ w2 }) => w2.employer)
    .filter((employer) => !isKnown(employer) && !isOver(employer));
  // Without the last one, the year has no W-2 at all.
  const none = known.length === 0 && open.length === 1 ? { [noW2Key]: 1 } : {};
  return open.map((employer) => ({
    text: `${employer} sent a W-2 for ${year - 1}, and may again`,
    ask: () => editW2({ year, employer }),
    answer: {
      label: "Not again",
      done: `No W-2 from ${employer}`,
      save: () => saveAmounts(year, { ...none, [noW2From(employer)]: 1 }),
    },
    mayStay: true,
  }));
}

const noW2From = (employer: string) => `${noW2Key}.${employerKey(employer)}`;
