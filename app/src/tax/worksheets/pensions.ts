import { falling, groupBy, rising, roundHalfAway, sorted, sumMoney } from "platform";
import { value } from "../../models/index.ts";
import { type MonarchTxn, TxnIndex } from "../../monarch/index.ts";
import type { DatedAmount } from "../dated_amount.ts";
import { daysBetween } from "../days.ts";
import { oldestFirst } from "../in_order.ts";
import { ssaText } from "../retirement/social_security.ts";

/** Tells payments of pensions and annuities by the text of a transaction. */
export const pensionText =
  /pension|annuit|retirement\s*sys|\bret\s*sys|retire(ment)?\s*(plan|pay|fund|benefit)|\bOPM\d?\b|\bCSA\b|\bTSERS\b|\bLGERS\b|\bTRS\b|\bPERS\b|calpers|\bDFAS\b|\bRRB\b/i;

export const GovernmentPlan = {
  none: { label: "Not a government plan" },
  federal: { label: "Federal (civil service, military)" },
  stateLocal: { label: "State or local government" },
} as const;
export type GovernmentPlan = keyof typeof GovernmentPlan;

/** A payer's deposits of a year. */
export interface PensionDeposits {
  readonly id: string;
  readonly name: string;
  /** By day. */
  readonly deposits: readonly MonarchTxn[];
}

/** A payer's year, with what was typed of its payments and its 1099-R. */
export class PensionYear extends value<
  PensionDeposits & {
    /** One payment before deductions. */
    monthly: number | undefined;
    /** The federal tax withheld from one payment. */
    monthlyFed: number;
    monthlyState: number;
    /** The year for which `monthly` was answered. */
    answeredIn?: number;
    /** Box 1 of the 1099-R. */
    gross: number | undefined;
    /** Its box 2a. */
    taxable: number | undefined;
    /** Its box 4. */
    withheld: number | undefined;
    plan: GovernmentPlan;
    /** Whether North Carolina leaves it untaxed. */
    bailey: boolean;
  }
>() {
  get deposited(): number {
    return sumMoney(this.deposits, ({ amount }) => amount);
  }

  get estimatedGross(): number {
    return this.monthly === undefined ? this.deposited : this.#ofYear(this.monthly);
  }

  get estimatedWithheld(): number {
    return this.monthly === undefined ? 0 : this.#ofYear(this.monthlyFed);
  }

  get estimatedState(): number {
    return this.monthly === undefined ? 0 : this.#ofYear(this.monthlyState);
  }

  #ofYear(ofOnePayment: number): number {
    return roundHalfAway(ofOnePayment * this.deposits.length, 2);
  }
}

/** The pensions that a year's deposits show, by payer. */
export function pensionsIn(from: {
  /** Those among which the taxpayer's payments are: anybody's would show another's pension. */
  readonly transactions: readonly MonarchTxn[];
  readonly year: number;
  readonly isTransfer: (txn: MonarchTxn) => boolean;
  /** The ids of the accounts whose deposits are no income. */
  readonly retirementAccounts: ReadonlySet<string>;
  /** What left these accounts for good. */
  readonly withdrawn: readonly Withdrawn[];
}): readonly PensionDeposits[] {
  const { transactions, year, isTransfer, retirementAccounts, withdrawn } = from;
  const paidIn = (of: number) =>
    TxnIndex.of(transactions)
      .ofYear(of)
      .filter(
        (txn) =>
          txn.amount > 0 &&
          !txn.hidden &&
          txn.businessId === undefined &&
          !retirementAccounts.has(txn.accountId ?? "") &&
          pensionText.test(txn.text) &&
          !ssaText.test(txn.text) &&
          !isTransfer(txn),
      );
  const paid = paidIn(year);
  const arrived = arrivalsOf(withdrawn, paid, paidIn(year - 1));
  const deposits = paid.filter((txn) => !arrived.has(txn));
  const payers = [...groupBy(deposits, payerId)].map(([id, txns]) => ({
    id,
    name: pensionName(txns[0]),
    deposits: oldestFirst(txns),
  }));
  return sorted(
    payers,
    rising(({ name }) => name),
  );
}

interface Withdrawn extends DatedAmount {
  /** What the account and its institution are called. */
  readonly from?: string;
}

/** What plans send when nothing was withheld, or what the law proposes for an IRA and for a plan. */
const usualShares = [1, 0.9, 0.8];
/** At most half of a withdrawal is withheld for federal and state tax together. */
const leastShare = 0.5;

/** The deposits in which withdrawals arrived, less tax: they are taxed as such, and once is enough. */
function arrivalsOf(
  withdrawn: readonly Withdrawn[],
  deposits: readonly MonarchTxn[],
  before: readonly MonarchTxn[],
): ReadonlySet<MonarchTxn> {
  const all = [...before, ...deposits];
  // Much the same from the same payer more than once is a pension.
  const isRegular = (txn: MonarchTxn) =>
    all.filter((it) => payerId(it) === payerId(txn) && Math.abs(it.amount - txn.amount) < txn.amount / 10)
      .length > 1;
  const isPartOf = ({ amount, from }: Withdrawn, txn: MonarchTxn) =>
    usualShares.some((share) => Math.abs(txn.amount - amount * share) < 1) ||
    (txn.amount < amount && txn.amount >= amount * leastShare && (isSaid(from, txn) || !isRegular(txn)));

  const arrived = new Set<MonarchTxn>();
  for (const out of sorted(withdrawn, falling(amountOf))) {
    const near = deposits.filter((txn) => {
      const days = daysBetween(out.date, txn.date);
      return days >= -3 && days <= 14 && !arrived.has(txn) && isPartOf(out, txn);
    });
    const [deposit] = sorted(near, falling(amountOf));
    if (deposit) arrived.add(deposit);
  }
  return arrived;
}

const amountOf = ({ amount }: { readonly amount: number }) => amount;

const ofAnyPlan =
  /^(retirement|pension|annuity|plan|savings|fund|bank|trust|traditional|rollover|life|financial)$/;

/** Whether a payment names who has the account. */
const isSaid = (from: string | undefined, { text }: MonarchTxn): boolean =>
  (from?.toLowerCase().match(/[a-z]{4,}/g) ?? []).some(
    (word) => !ofAnyPlan.test(word) && text.toLowerCase().includes(word),
  );

/** The payer's name, without the numbers that banks put into it. */
export function pensionName({ merchant, plaidName, text }: MonarchTxn): string {
  const name = merchant?.trim();
  if (name) return name;
  return (plaidName ?? text)
    .replace(/[\d#*]+/g, " ")
    .replace(/\s+/g, " ")
    .trim();
}

const payerId = (txn: MonarchTxn) =>
  `r~m:${pensionName(txn)
    .toLowerCase()
    .replace(/[^a-z]+/g, "")}`;
