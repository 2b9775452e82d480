import { groupBy, rising, sorted } from "platform";
import type { TaxProfile } from "../../../models/index.ts";
import { RetirementRules } from "../../years/retirement_rules.ts";
import type { Movement } from "./movements.ts";
import { isOwnIra, isTraditional, type RetirementAccount } from "./retirement_accounts.ts";

/** Somebody who saves in IRAs: each of a couple has limits and a Form 8606 of their own. */
export interface Saver {
  /** The owner in the bank data; empty for whoever files alone, and for what nobody owns there. */
  readonly id: string;
  readonly name: string | undefined;
  readonly isCouple: boolean;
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
  const groups = groupBy(
    accounts.filter(({ kind }) => isOwnIra(kind)),
    (it) => saverIdOf(it, isCouple),
  );
  const movedBy = groupBy(moved, ({ of }) => saverIdOf(of, isCouple));
  const inOrder = sorted(
    groups,
    rising(([id]) => id),
  );
  return inOrder.map(([id, own], i) => ({
    id,
    name: id === "" ? undefined : own[0].account.ownerName,
    isCouple,
    isFirst: i === 0,
    iras: own.filter(({ kind }) => isTraditional(kind)),
    moved: movedBy.get(id)?.filter(({ of }) => isOwnIra(of.kind)) ?? [],
  }));
}

export const saverIdOf = ({ account }: RetirementAccount, isCouple: boolean) =>
  (isCouple ? account.ownerId : undefined) ?? "";

/** An age at which no rule for older people holds, for those whose birthday isn't known. */
const ageUnknown = 40;

export const ageIn = (year: number, birthDate: Temporal.PlainDate | undefined) =>
  birthDate ? year - birthDate.year : ageUnknown;

/** Nobody knows which accounts are whose of a couple, so the older's age holds for both. */
export function savingAge(profile: TaxProfile | undefined, isCouple: boolean, year: number) {
  const own = ageIn(year, profile?.birthDate);
  return isCouple ? Math.max(own, ageIn(year, profile?.spouseBirthDate)) : own;
}

export const iraLimitOf = (profile: TaxProfile | undefined, isCouple: boolean) => (year: number) =>
  RetirementRules.forYear(year).iraLimit(savingAge(profile, isCouple, year));
