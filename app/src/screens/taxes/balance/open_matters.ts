import { now, sumMoney } from "platform";
import { Formats, TaxPaymentMark } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { residencyIn, wholeDollars } from "../../../tax/index.ts";
import {
  answersTakenFrom,
  boxKey,
  carriedIn,
  FormPart,
  federalYear,
  formChecklist,
  looseBusinesses,
  type OfficePayment,
  officePayments,
  stateYear,
  type TaxPerson,
  uncountedEstimates,
  w2Checks,
} from "../../../tax/person/index.ts";
import { usStates, withoutIncomeTax } from "../../../widgets/address/us_states.ts";
import { saveAmounts } from "../parts/save_amounts.ts";
import { editTaxAddress } from "../profile/life/edit_tax_address.tsx";
import type { OpenMatter } from "./open_matter.ts";
import { retirementMatters } from "./retirement_matters.ts";

/** In the order in which they mostly matter. */
export const openMatters = (person: TaxPerson, year: number): readonly OpenMatter[] => [
  ...placesLived(person, year),
  ...payments(person, year),
  ...lossesCarriedIn(person, year),
  ...salesWithoutCost(person, year),
  ...businesses(person, year),
  ...dividends(person, year),
  ...payersOfLastYear(person, year),
  ...retirementMatters(person, year),
  ...otherStates(person, year),
  ...unanswered(person, year),
];

/** Counts something as it is known. */
const useIt = { label: "Use it", done: "Counted" } as const;

/** Days on which nobody says where the person lived are on no state's return. */
function placesLived({ addresses }: TaxPerson, year: number): readonly OpenMatter[] {
  const [first] = residencyIn(year, addresses);
  if (!first || first.state) return [];
  const isWhole = first.days === first.from.daysInYear;
  const time = isWhole ? `in ${year}` : `before ${Formats.day(first.to.add({ days: 1 }))}`;
  const move = isWhole ? { year } : { year: year - 1, isBefore: true };
  return [
    {
      text: `Where did you live ${time}? Until that is said, no state taxes that time`,
      ask: () => editTaxAddress(undefined, move),
    },
  ];
}

function payments(person: TaxPerson, year: number): readonly OpenMatter[] {
  const paid = officePayments(person, year).filter(({ use }) => use?.year === year);
  const offers = [...uncountedEstimates(person, year)].map(([office, more]) => {
    const estimates = paid.filter((it) => it.office === office && it.use?.kind === "estimated");
    return {
      text: `Monarch saw ${wholeDollars(more)} more sent to ${officeName(office)}`,
      answer: { ...useIt, save: () => answerAsEstimates(estimates) },
    };
  });
  const unclear = paid
    .filter(({ use }) => use?.kind === undefined)
    .map(({ txn, office, day }) => ({
      text: `What was the ${wholeDollars(-txn.amount)} to ${officeName(office)} on ${Formats.day(day)} for?`,
      place: { section: "profile", about: "payments" } as const,
    }));
  return [...offers, ...unclear];
}

const officeName = (office: string) => (office === "IRS" ? "the IRS" : usStates[office]);

const answerAsEstimates = (payments: readonly OfficePayment[]) =>
  CorvaneStore.instance.together((store) =>
    payments
      .filter(({ mark }) => !mark)
      .map(({ txn }) =>
        store.savePaymentMark(
          new TaxPaymentMark({ txnId: txn.id, kind: "estimated", addedAt: now() }),
          undefined,
        ),
      ),
  );

const carriedLosses = {
  sales: { inputs: ["shortLossCarried", "longLossCarried"], what: "a loss on sales" },
  rentals: { inputs: ["passiveCarryover"], what: "a loss on rentals" },
  business: { inputs: ["qbiCarryover"], what: "a business loss (QBI)" },
} as const;

/** What last year's return left for this one, until it is typed. While this one runs, that return can still change. */
function lossesCarriedIn(person: TaxPerson, year: number): readonly OpenMatter[] {
  if (year >= person.today.year) return [];
  const typed = (key: string) => person.taxYears.get(year)?.amount(key);
  return Object.values(carriedLosses).flatMap(({ inputs, what }) => {
    const amounts = inputs.map((input): [string, number] => [input, carriedIn(person, year, input)]);
    const total = sumMoney(amounts, ([, amount]) => amount);
    // Before it had a place of its own, a loss on sales was typed among the other gains.
    const isTyped = inputs.some((input) => typed(input) !== undefined);
    const isAmongGains = what === carriedLosses.sales.what && (typed("capitalGains") ?? 0) <= 0.5 - total;
    if (total < 0.5 || isTyped || isAmongGains) return [];
    return [
      {
        text: `${year - 1} left ${what} of ${wholeDollars(total)} for ${year}`,
        answer: { ...useIt, save: () => saveAmounts(year, Object.fromEntries(amounts)) },
      },
    ];
  });
}

function salesWithoutCost(person: TaxPerson, year: number): readonly OpenMatter[] {
  const senders = formChecklist(person, year).groups.flatMap((group) => group.senders);
  return senders.flatMap(({ expected, form, name }) => {
    const isOpen = expected.some(({ part, isIn }) => part === "b" && !isIn);
    const sold = sumMoney(
      form.sales.filter(({ id }) => !person.saleLots.has(id)),
      ({ amount }) => amount,
    );
    if (!isOpen || sold < 0.5) return [];
    return [
      {
        text: `Sales of ${wholeDollars(sold)} at ${name} count as no gain until you say what they cost`,
        place: { section: "investment", about: form.id },
      },
    ];
  });
}

/** A part of them is mostly taxed less, and only the form tells which. */
const dividends = (person: TaxPerson, year: number): readonly OpenMatter[] =>
  formChecklist(person, year)
    .groups.flatMap((group) => group.senders)
    .filter(({ form: { typed } }) => (typed.div ?? 0) >= 0.5 && typed.qdiv === undefined)
    .map(({ form, name }) => ({
      text: `Dividends of ${wholeDollars(form.typed.div!)} from ${name} are taxed in full until box 1b is in`,
      place: { section: "investment", about: form.id, tag: FormPart.div.form },
      answer: {
        label: "It's empty",
        done: "No dividends taxed less",
        save: () => saveAmounts(year, { [boxKey(form.id, "qdiv")]: 0 }),
      },
    }));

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

const businesses = (person: TaxPerson, year: number): readonly OpenMatter[] =>
  looseBusinesses(person, year)
    .filter(({ earned, spent }) => earned >= 0.5 || spent >= 0.5)
    .map(({ name, earned, spent }) => ({
      text: `${name}, with ${wholeDollars(earned)} in and ${wholeDollars(spent)} out, is on no return`,
      place: { section: "business", about: "business" },
      mayStay: true,
    }));

const otherStates = (person: TaxPerson, year: number): readonly OpenMatter[] =>
  stateYear(person, year)
    .filter(({ state, rules }) => !rules && !withoutIncomeTax.has(state))
    .map(({ state }) => ({
      text: `The tax of ${usStates[state] ?? state} isn't worked out here`,
      mayStay: true,
    }));

function unanswered(person: TaxPerson, year: number): readonly OpenMatter[] {
  const hasJobs = w2Checks(person, year).employers.length > 0;
  const warnings = federalYear(person, year).federal.warnings.flatMap(({ about, text }): OpenMatter[] => {
    if (about !== "w2s") return [{ text, place: places[about] }];
    // That of a job is told among the missing forms, and without a job there may be none.
    return hasJobs ? [] : [{ text, place: places[about], mayStay: true }];
  });
  return [...takenAnswers(person, year), ...warnings];
}

function takenAnswers({ taxYears }: TaxPerson, year: number): readonly OpenMatter[] {
  const from = answersTakenFrom(taxYears, year);
  return from ? [{ text: `Who files, and for whom, is taken from ${from}`, place: places.filing }] : [];
}

const places = {
  w2s: { section: "profile", about: "W-2" },
  filing: { section: "profile", about: "filing" },
  hsa: { section: "retirement", about: "hsa" },
} as const;
