import { inheritedRmd, ownRmd, type RmdFigure } from "../../retirement/rmd.ts";
import { RetirementRules } from "../../years/retirement_rules.ts";
import type { TaxPerson } from "../tax_person.ts";
import { yearEndBalance } from "./ira_basis.ts";
import { isInherited, type RetirementAccount } from "./retirement_accounts.ts";

/** What has to be taken out of an account in a year, as its custodian says, else as it was worked out. */
export function requiredWithdrawal(
  from: TaxPerson,
  year: number,
  of: RetirementAccount,
  custodians: number | undefined,
): RmdFigure | undefined {
  const worked = workedOut(from, year, of);
  if (custodians === undefined) return worked;
  return { amount: custodians, emptyBy: worked?.emptyBy, how: "Your custodian's figure" };
}

function workedOut(
  from: TaxPerson,
  year: number,
  { account, kind }: RetirementAccount,
): RmdFigure | undefined {
  const birthDate = from.profile?.birthDate;
  const balance = yearEndBalance(from, account.id, year - 1);
  if (!birthDate || balance === undefined || kind === "rothIra" || kind === "rothPlan") return undefined;
  const rules = RetirementRules.forYear(year);
  if (!isInherited(kind)) return ownRmd({ birthDate, rules, year, balance });

  const info = from.retirementAccounts.get(account.id);
  if (info?.deathYear === undefined || info.inheritedRule === undefined) return undefined;
  return inheritedRmd({
    birthDate,
    rules,
    year,
    balance,
    deathYear: info.deathYear,
    rule: info.inheritedRule,
    ownerHadStarted: info.ownerHadStarted ?? true,
    isRoth: kind === "inheritedRoth",
  });
}
