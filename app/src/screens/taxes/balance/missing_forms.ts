import { groupBy, plural, sum } from "platform";
import type { PersonalHome } from "../../../models/index.ts";
import {
  countOf,
  federalYear,
  formChecklist,
  formKey,
  formPayers,
  homeYears,
  mayHaveInterest,
  pensionYears,
  propertySales,
  rentalChecks,
  ssaYear,
  type TaxPerson,
  type TaxPlace,
  w2Checks,
} from "../../../tax/person/index.ts";
import { rentalFacts, rentalRows } from "../business/rental/rental_rows.tsx";
import type { TaxSection } from "../tax_sections.ts";

/** Forms or figures of one kind that a year still waits for: "2 1099s". */
export interface MissingForms extends TaxPlace {
  readonly text: string;
}

/** What the returns wait for, as the pages count it. Until it is in, they tell only how things stand. */
export function missingForms(person: TaxPerson, year: number): readonly MissingForms[] {
  const { employers, missingStubs } = w2Checks(person, year);
  const ssa = ssaYear(person, year);
  return [
    ...missing("W-2", "profile", [
      { about: "W-2", open: employers.filter(({ sent }) => !sent.length).length },
    ]),
    ...missing("paystub", "profile", [{ about: "W-2", open: missingStubs.length }]),
    ...missing("1099", "investment", missing1099s(person, year)),
    ...missing("SSA-1099", "retirement", [
      { about: "SSA-1099", open: ssa.isLikely && ssa.typedNet === undefined ? 1 : 0 },
    ]),
    ...missing("1099-R", "retirement", missing1099Rs(person, year)),
    ...figuresOfHomes(person, year),
    ...figuresOfRentals(person, year),
  ];
}

/** How many are open on one card. */
interface OpenOnCard {
  readonly about: string;
  readonly open: number;
}

/** One line for all cards of a page, which leads to the first of them. */
function missing(what: string, section: TaxSection, cards: readonly OpenOnCard[]): readonly MissingForms[] {
  const first = cards.find(({ open }) => open > 0);
  if (!first) return [];
  return [
    {
      text: plural(
        sum(cards, ({ open }) => open),
        what,
      ),
      section,
      about: first.about,
    },
  ];
}

const missing1099s = (person: TaxPerson, year: number): readonly OpenOnCard[] =>
  formChecklist(person, year)
    .groups.flatMap(({ senders }) => senders)
    .map((sender) => {
      const { all, sent } = countOf(sender);
      return { about: sender.form.id, open: all - sent };
    });

function missing1099Rs(person: TaxPerson, year: number): readonly OpenOnCard[] {
  const { accounts } = federalYear(person, year).retirement;
  const taxYear = person.taxYears.get(year);
  const forms = [
    ...accounts
      .filter(({ outflow }) => outflow > 0)
      .map(({ account, typed }) => ({ about: account.id, gross: typed.gross })),
    ...pensionYears(person, year).map(({ id, gross }) => ({ about: id, gross })),
    ...formPayers(person, year).map(({ id }) => ({
      about: id,
      gross: taxYear?.amount(formKey(id, "gross")),
    })),
  ];
  return forms.map(({ about, gross }) => ({ about, open: gross === undefined ? 1 : 0 }));
}

const figuresOfHomes = (person: TaxPerson, year: number) =>
  figuresOf(
    "home",
    "personal",
    homeYears(person, year).map((homeYear) => {
      const { home, interestTyped, taxTyped } = homeYear;
      const sale = propertySales(person, year).find(({ id }) => id === home.id);
      const isOpen = [
        mayHaveInterest(homeYear, year) && interestTyped === undefined,
        taxTyped === undefined,
        sale?.missing !== undefined,
      ];
      return { id: home.id, name: home.name, open: isOpen.filter(Boolean).length };
    }),
  );

const figuresOfRentals = (person: TaxPerson, year: number) =>
  figuresOf(
    "rental",
    "business",
    rentalChecks(person, year).map((check) => {
      const { id, name } = check.form.property;
      const wasHome = homeYears(person, year).some(({ home }) => home.name === name);
      const rows = rentalRows(rentalFacts(check, person), "");
      return {
        id,
        name: wasHome ? `${name} as a rental` : name,
        open: rows.filter(({ isDone }) => isDone === false).length,
      };
    }),
  );

interface OpenOfProperty extends Pick<PersonalHome, "id" | "name"> {
  readonly open: number;
}

/** A line for each of two properties, and one for all of more. A house that was a home twice in a year is one. */
function figuresOf(
  what: string,
  section: TaxSection,
  properties: readonly OpenOfProperty[],
): readonly MissingForms[] {
  const open = properties.filter(({ open }) => open > 0);
  const waiting = [...groupBy(open, ({ name }) => name).values()].map((times) => ({
    ...times[0]!,
    open: sum(times, ({ open }) => open),
  }));
  const line = (open: number, of: string, { id }: OpenOfProperty) => ({
    text: `${plural(open, "figure")} of ${of}`,
    section,
    about: id,
  });
  return waiting.length > 2
    ? [
        line(
          sum(waiting, ({ open }) => open),
          plural(waiting.length, what),
          waiting[0]!,
        ),
      ]
    : waiting.map((property) => line(property.open, property.name, property));
}
