import { sum } from "platform";
import type { PersonalHome } from "../../../models/index.ts";
import type { TaxPerson } from "../tax_person.ts";

/**
 * What the bank data showed of a home in an ended year. It loses a loan that is paid off or refinanced, and each January
 * the payments of its oldest year.
 */
export interface KeptHome {
  readonly interest: number | null;
  readonly escrow: number | null;
  /** What was paid to the county. */
  readonly tax: number | null;
}

interface SeenHome {
  readonly home: PersonalHome;
  readonly isKept: boolean;
  readonly interestEstimate: number | undefined;
  readonly escrow: number | undefined;
  readonly taxPayments: readonly { readonly amount: number }[];
}

const keptHomeKey = ({ id }: Pick<PersonalHome, "id">) => `loan.${id}`;

export const keptHomeOf = (home: Pick<PersonalHome, "id">, year: number, { keptYears }: TaxPerson) =>
  keptYears.get(year)?.amounts[keptHomeKey(home)] as KeptHome | undefined;

/** What to keep of a year's homes. What was kept of a loan that is gone stays. */
export const homesToKeep = (homes: readonly SeenHome[]) =>
  homes
    .filter(({ isKept }) => !isKept)
    .map(({ home, interestEstimate, escrow, taxPayments }) => ({
      key: keptHomeKey(home),
      amount: {
        interest: wholeCents(interestEstimate),
        escrow: wholeCents(escrow),
        tax: taxPayments.length > 0 ? wholeCents(sum(taxPayments, ({ amount }) => -amount)) : null,
      } satisfies KeptHome,
    }))
    .filter(({ amount }) => Object.values(amount).some((it) => it !== null));

const wholeCents = (amount: number | undefined) =>
  amount === undefined ? null : Math.round(amount * 100) / 100;
