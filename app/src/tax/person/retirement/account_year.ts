import { roundHalfAway, sumMoney } from "platform";
import type { DatedAmount } from "../../dated_amount.ts";
import type { RmdFigure } from "../../retirement/rmd.ts";
import { RetirementRules } from "../../years/retirement_rules.ts";
import type { TaxPerson } from "../tax_person.ts";
import { formKey } from "./form_keys.ts";
import { type Movement, sizeOf, yearOf } from "./movement.ts";
import { requiredWithdrawal } from "./required_withdrawal.ts";
import { isInherited, isOwnIra, isRoth, type RetirementAccount } from "./retirement_accounts.ts";
import { amountOf, untaxedOf, type Withdrawal, withdrawalsOf } from "./withdrawals.ts";

/** What a year did to a retirement account. */
export interface AccountYear extends RetirementAccount {
  /** For the year, whenever it was paid in. */
  readonly contributed: number;
  /** All that the bank saw leave the account, also for another one. */
  readonly outflow: number;
  readonly taken: number;
  readonly taxable: number;
  /** What would be taxable without the form's own figure. */
  readonly workedTaxable: number;
  /** Of what is taxable, the part that was converted to a Roth. */
  readonly taxableConversions: number;
  /** What is taxable of each withdrawal whose day is known. */
  readonly taxedOn: readonly DatedAmount[];
  readonly earlyTax: number;
  /** Boxes of the 1099-R that came, and the custodian's figure of what has to be withdrawn. */
  readonly typed: { readonly [B in "gross" | "taxable" | "withheld" | "rmd"]: number | undefined };
  /** None where nothing can be said of it. */
  readonly rmd: RmdFigure | undefined;
  /** Of all years, by day. */
  readonly moved: readonly Movement[];
}

export function accountYear(
  from: TaxPerson,
  year: number,
  of: RetirementAccount,
  moved: readonly Movement[],
  /** Of each withdrawal, what was taxed before it went in. */
  untaxedShare: number,
): AccountYear {
  const { account, kind } = of;
  const box = (name: string) => from.taxYears.get(year)?.amount(formKey(account.id, name));
  const typed = { gross: box("gross"), taxable: box("taxable"), withheld: box("withheld"), rmd: box("rmd") };
  const out = moved.filter(({ txn, flow }) => txn.amount < 0 && yearOf(txn) === year && flow !== "internal");
  const gone = withdrawalsOf(from, year, of, moved);
  const taxableOf = (it: Withdrawal) => (isRoth(kind) ? 0 : it.amount - untaxedOf(it, untaxedShare));
  const worked = sumMoney(gone, taxableOf);
  // Of an IRA, box 2a is often the whole amount: what counts is Form 8606.
  const told = isOwnIra(kind) ? undefined : typed.taxable;

  const rules = RetirementRules.forYear(year);
  const early = isInherited(kind) ? [] : earlyOnes(gone, from, rules);
  const converted = gone.filter(({ isConversion }) => isConversion);
  const taxableIn = (part: readonly Withdrawal[]) =>
    told === undefined ? sumMoney(part, taxableOf) : told * shareOf(part, gone);
  return {
    ...of,
    contributed: sumMoney(
      moved.filter((it) => it.flow === "contribution" && it.year === year),
      sizeOf,
    ),
    outflow: sumMoney(out, sizeOf),
    taken: sumMoney(
      gone.filter(({ isConversion }) => !isConversion),
      amountOf,
    ),
    taxable: told ?? worked,
    workedTaxable: worked,
    taxableConversions: roundHalfAway(taxableIn(converted), 2),
    taxedOn: gone
      .filter(({ isUndated }) => !isUndated)
      .map((it) => ({ date: it.date, amount: taxableIn([it]) })),
    earlyTax: roundHalfAway(taxableIn(early) * rules.earlyWithdrawalTaxRate, 2),
    typed,
    rmd: requiredWithdrawal(from, year, of, typed.rmd),
    moved,
  };
}

function shareOf(part: readonly Withdrawal[], whole: readonly Withdrawal[]) {
  return part.length === 0 ? 0 : sumMoney(part, amountOf) / sumMoney(whole, amountOf);
}

/** The withdrawals that were made too young; none while the birthday isn't known. */
function earlyOnes(gone: readonly Withdrawal[], { profile }: TaxPerson, rules: RetirementRules) {
  const firstLate = profile?.birthDate?.add({ months: rules.earlyWithdrawalBeforeAge * 12 }).toString();
  if (firstLate === undefined) return [];
  return gone.filter(({ date, isConversion }) => !isConversion && date < firstLate);
}
