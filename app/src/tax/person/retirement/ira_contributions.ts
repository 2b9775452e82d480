import { sumMoney } from "platform";
import type { W2 } from "../../../models/index.ts";
import { daysBetween } from "../../days.ts";
import { iraDeductible, rothExcess } from "../../retirement/ira_limits.ts";
import { RetirementRules } from "../../years/retirement_rules.ts";
import type { TaxPerson } from "../tax_person.ts";
import { type Movement, sizeOf } from "./movements.ts";
import { isTraditional } from "./retirement_accounts.ts";
import { type Saver, savingAge } from "./savers.ts";

/** What one person put into IRAs for a year. */
export interface IraContributions {
  /** What went into traditional, SEP and SIMPLE IRAs. */
  readonly traditional: number;
  readonly roth: number;
  readonly deducted: number;
  /** What isn't deducted was taxed before, and isn't taxed again when it is taken out. */
  readonly nondeductible: number;
  /** Whether nothing is to be deducted: as answered, or for a backdoor Roth. */
  readonly nondeductibleChosen: boolean;
  /** Whether a contribution was soon converted to a Roth. */
  readonly backdoor: boolean;
  /** What is more in Roth IRAs than the income allows. */
  readonly rothExcess: number;
}

/** Without an income, nothing is deducted and nothing too much. */
export function iraContributions(
  person: Pick<TaxPerson, "profile" | "taxYears" | "w2s">,
  year: number,
  saver: Saver,
  income: number | undefined,
): IraContributions {
  const { profile, taxYears, w2s } = person;
  const taxYear = taxYears.get(year);
  const contributed = saver.moved.filter((it) => it.flow === "contribution" && it.year === year);
  const toTraditional = contributed.filter(({ of }) => isTraditional(of.kind));
  const traditional = sumMoney(toTraditional, sizeOf);
  const roth = sumMoney(
    contributed.filter(({ of }) => of.kind === "rothIra"),
    sizeOf,
  );

  const rules = RetirementRules.forYear(year);
  const age = savingAge(profile, saver.isCouple, year);
  const backdoor = toTraditional.some((it) => wasConverted(it, saver.moved));
  const nondeductibleChosen = taxYear?.iraNondeductible ?? backdoor;
  const status = taxYear?.status ?? "single";
  const covered = w2s.some((w2) => w2.year === year && showsPlan(w2));
  const spouseCovered = profile?.spouseCovered ?? false;
  const deducted =
    income === undefined || nondeductibleChosen
      ? 0
      : iraDeductible({
          age,
          rules,
          status,
          magi: income,
          covered,
          spouseCovered,
          contributions: traditional,
        });
  return {
    traditional,
    roth,
    deducted,
    nondeductible: sumMoney([Math.min(traditional, rules.iraLimit(age)), -deducted], (amount) => amount),
    nondeductibleChosen,
    backdoor,
    rothExcess:
      income === undefined ? 0 : rothExcess({ age, rules, status, magi: income, contributions: roth }),
  };
}

const wasConverted = ({ of, txn }: Movement, moved: readonly Movement[]) =>
  moved.some((it) => {
    if (it.flow !== "conversion" || it.of !== of) return false;
    const days = daysBetween(txn.date, it.txn.date);
    return days >= 0 && days <= 120;
  });

/** Whether the employer has a retirement plan. */
const showsPlan = (w2: W2) =>
  w2.retirementPlan === true || ["D", "E", "AA"].some((code) => w2.box12Amount(code) > 0);
