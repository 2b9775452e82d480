import { groupBy, rising, sorted } from "platform";
import { RetirementRules } from "../../years/retirement_rules.ts";
import { spouseBirthDate } from "../filing_answers.ts";
import type { TaxPerson } from "../tax_person.ts";
import type { Movement } from "./movement.ts";
import { isOwnIra, isTraditional, type RetirementAccount } from "./retirement_accounts.ts";

/** Somebody who saves in IRAs: each of a couple has limits and a Form 8606 of their own. */
export interface Saver {
  /** The owner in the bank data; empty for whoever files alone, and for what nobody owns there. */
  readonly id: string;
  readonly name: string | undefined;
  readonly isCouple: boolean;
  /** What nobody owns may be either's of a couple, so that the limits of both hold for it. */
  readonly people: 1 | 2;
  /** The first with a traditional IRA. */
  readonly isFirst: boolean;
  /** Their traditional, SEP and SIMPLE IRAs. */
  readonly iras: readonly RetirementAccount[];
  /** Into and out of all their IRAs. */
  readonly moved: readonly Movement[];
}

export function saversOf(
  accounts: readonly RetirementAccount[],
  moved: readonly Movement[],
  isCouple: boolean,
): readonly Saver[] {
  const own = groupBy(
    accounts.filter(({ kind }) => isOwnIra(kind)),
    (it) => saverIdOf(it, isCouple),
  );
  const movedOf = groupBy(
    moved.filter(({ of }) => isOwnIra(of.kind)),
    ({ of }) => saverIdOf(of, isCouple),
  );
  const ids = isCouple
    ? sorted(
        own.keys(),
        rising((id) => id),
      )
    : [""];
  const irasOf = (id: string) => own.get(id)?.filter(({ kind }) => isTraditional(kind)) ?? [];
  const first = ids.find((id) => irasOf(id).length > 0) ?? ids[0];
  return ids.map((id) => ({
    id,
    name: id === "" ? undefined : own.get(id)?.[0].account.ownerName,
    isCouple,
    people: peopleOf(id, isCouple),
    isFirst: id === first,
    iras: irasOf(id),
    moved: movedOf.get(id) ?? [],
  }));
}

export const saverIdOf = ({ account }: RetirementAccount, isCouple: boolean) =>
  (isCouple ? account.ownerId : undefined) ?? "";

export const peopleOf = (saverId: string, isCouple: boolean) => (isCouple && saverId === "" ? 2 : 1);

/** An age at which no rule for older people holds, for those whose birthday isn't known. */
const ageUnknown = 40;

export const ageIn = (year: number, birthDate: Temporal.PlainDate | undefined) =>
  birthDate ? year - birthDate.year : ageUnknown;

type BirthDates = readonly (Temporal.PlainDate | undefined)[];

/** Of both of a couple. */
export const birthDatesIn = (person: TaxPerson, year: number, isCouple: boolean): BirthDates => [
  person.profile?.birthDate,
  ...(isCouple ? [spouseBirthDate(person, year)] : []),
];

/** Nobody knows which accounts are whose of a couple, so the older's age holds for both. */
export const savingAge = (birthDates: BirthDates, year: number) =>
  Math.max(...birthDates.map((birthDate) => ageIn(year, birthDate)));

export const iraLimitOf = (birthDates: BirthDates) => (year: number) =>
  RetirementRules.forYear(year).iraLimit(savingAge(birthDates, year));
