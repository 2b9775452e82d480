import type { PersonalHome } from "../../../models/index.ts";
import type { TaxPerson } from "../tax_person.ts";

/** What a home's loan came to in an ended year: the bank data loses it once it is paid off or refinanced. */
export interface KeptLoan {
  readonly interest: number | null;
  readonly escrow: number | null;
}

interface HomeWithLoan {
  readonly home: PersonalHome;
  readonly isKept: boolean;
  readonly interestEstimate: number | undefined;
  readonly escrow: number | undefined;
}

const keptLoanKey = ({ id }: Pick<PersonalHome, "id">) => `loan.${id}`;

export const keptLoanOf = (home: PersonalHome, year: number, { keptYears }: TaxPerson) =>
  keptYears.get(year)?.amounts[keptLoanKey(home)] as KeptLoan | undefined;

/** What to keep of a year's loans. What was kept of a loan that is gone stays. */
export const loansToKeep = (homes: readonly HomeWithLoan[]) =>
  homes
    .filter(({ isKept, interestEstimate, escrow }) => !isKept && (interestEstimate ?? escrow) !== undefined)
    .map(({ home, interestEstimate, escrow }) => ({
      key: keptLoanKey(home),
      amount: { interest: wholeCents(interestEstimate), escrow: wholeCents(escrow) } satisfies KeptLoan,
    }));

const wholeCents = (amount: number | undefined) =>
  amount === undefined ? null : Math.round(amount * 100) / 100;
