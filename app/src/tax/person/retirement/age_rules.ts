import { rising, sorted } from "platform";
import type { RmdFigure } from "../../retirement/rmd.ts";
import type { TaxPerson } from "../tax_person.ts";
import { requiredWithdrawal } from "./required_withdrawal.ts";
import { isInherited, type RetirementAccount } from "./retirement_accounts.ts";
import { birthDatesIn } from "./savers.ts";

/** What the age of whoever has an account decides about its year. */
export interface AgeRules {
  /** What is taxable of withdrawals that were made too early. */
  readonly early: number;
  /** None where nothing can be said of it. */
  readonly rmd: RmdFigure | undefined;
  /** What has to be known before the tax and the required withdrawal can be told. */
  readonly lacks: "deathYear" | "owner" | "birthDate" | undefined;
}

/** Of a couple's account that nobody is known to have, only what is the same for both of them can be told. */
export function ageRules(
  person: TaxPerson,
  year: number,
  of: RetirementAccount,
  isCouple: boolean,
  earlyOf: (birthDate: Temporal.PlainDate | undefined) => number,
): AgeRules {
  const isSpouses = isCouple && of.whose === "spouse";
  const rules = birthDatesIn(person, year, isCouple, of.whose).map((birthDate, i) => ({
    early: isInherited(of.kind) ? 0 : earlyOf(birthDate),
    rmd: requiredWithdrawal(person, year, of, { birthDate, isSpouses: isSpouses || i === 1 }),
    lacks: birthDate ? undefined : ("birthDate" as const),
  }));
  // Before the elder's first withdrawal none is required, whoever has it.
  const [first, other = first] = sorted(
    rules,
    rising(({ rmd }) => rmd?.from ?? Number.POSITIVE_INFINITY),
  );
  if (first!.early !== other!.early || first!.rmd?.amount !== other!.rmd?.amount)
    return { early: 0, rmd: undefined, lacks: "owner" };
  return lacksDeathYear(person, of) ? { ...first!, lacks: "deathYear" } : first!;
}

function lacksDeathYear({ retirementAccounts }: TaxPerson, { account, kind, isGuess }: RetirementAccount) {
  return isInherited(kind) && !isGuess && retirementAccounts.get(account.id)?.deathYear === undefined;
}
