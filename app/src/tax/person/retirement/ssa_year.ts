import type { TaxYear } from "../../../models/index.ts";
import { type MonarchTxn, TxnIndex } from "../../../monarch/index.ts";
import { newestFirst } from "../../in_order.ts";
import {
  type Ssa1099,
  type SsaDeductions,
  ssa1099,
  ssaLikely,
  ssaText,
} from "../../retirement/social_security.ts";
import { ofYear } from "../of_year.ts";

/** A year's benefits from Social Security. */
export interface SsaYear {
  /** What the bank saw of them, the newest first; repayments, too. */
  readonly all: readonly MonarchTxn[];
  /** The ids of those that are somebody else's. */
  readonly leftOut: ReadonlySet<string>;
  readonly deductions: SsaDeductions;
  /** The SSA-1099, rebuilt from what the bank saw. */
  readonly form: Ssa1099;
  /** Boxes of the SSA-1099 that came. */
  readonly typed: { readonly [B in SsaBox]: number | undefined };
  /** Box 5, as far as it follows from what was typed. */
  readonly typedNet: number | undefined;
  /** Whether the year has benefits, or probably should. */
  readonly isLikely: boolean;
}
export type SsaBox = "box3" | "box4" | "box5" | "box6";

export const ssaBoxKey = (box: SsaBox) => `ssa.${box}`;
/** Says in a year's `leftOut` that a payment is somebody else's. */
export const notMyBenefitKey = (txnId: string) => `ssa:${txnId}`;

const payments = ofYear((from, year) =>
  newestFirst(
    TxnIndex.of(from.payments)
      .ofYear(year)
      .filter((txn) => !txn.hidden && ssaText.test(txn.text)),
  ),
);

export const ssaYear = ofYear((from, year): SsaYear => {
  const taxYear = from.taxYears.get(year);
  const birthDate = from.profile?.birthDate;
  const all = payments(from, year);
  const keys = taxYear?.leftOutSet;
  const leftOut = new Set(all.map(({ id }) => id).filter((id) => keys?.has(notMyBenefitKey(id))));
  const deductions = deductionsOf(taxYear, from.taxYears.get(year - 1));
  const form = ssa1099({ birthDate, deductions, leftOut, transactions: all, year });
  const box = (name: SsaBox) => taxYear?.amount(ssaBoxKey(name));
  const typed = { box3: box("box3"), box4: box("box4"), box5: box("box5"), box6: box("box6") };
  const isTyped = Object.values(typed).some((amount) => amount !== undefined);
  return {
    all,
    leftOut,
    deductions,
    form,
    typed,
    typedNet: isTyped ? netOf(typed, form) : undefined,
    isLikely: isTyped || ssaLikely(birthDate, year, all.length > 0),
  };
});

function netOf({ box3, box4, box5 }: SsaYear["typed"], form: Ssa1099) {
  if (box5 !== undefined) return box5;
  return box3 === undefined ? form.net : box3 - (box4 ?? 0);
}

/**
 * What is taken out of each payment. It stays as it was the year before until it is answered anew, but for the
 * premium of Part B, which changes every year.
 */
function deductionsOf(taxYear: TaxYear | undefined, yearBefore: TaxYear | undefined): SsaDeductions {
  const lasting = (key: string) => taxYear?.amount(key) ?? yearBefore?.amount(key) ?? 0;
  return { partB: partBOf(taxYear, yearBefore), partD: lasting("ssa.partD"), rate: lasting("ssa.rate") };
}

function partBOf(taxYear: TaxYear | undefined, yearBefore: TaxYear | undefined) {
  const typed = taxYear?.amount("ssa.partB");
  if (typed === undefined) return yearBefore?.amount("ssa.partB") === 0 ? 0 : undefined;
  return typed === taxYear?.amount(standardPartBKey) ? undefined : typed;
}

/** Beside the premium: the same amount, when it was chosen as the standard one, which begins with Medicare. */
export const standardPartBKey = "ssa.partB.standard";

export interface SsaTotals {
  /** The year's benefits, less what was repaid. */
  readonly net: number;
  readonly withheld: number;
}

/** None without benefits. */
export const ssaTotals = ofYear((from, year): SsaTotals | undefined => {
  const { form, typed, typedNet } = ssaYear(from, year);
  const net = typedNet ?? form.net;
  // An empty box on a form that came says that nothing was withheld.
  const withheld = typed.box6 ?? (typedNet === undefined ? form.withheld : 0);
  return net === 0 && withheld === 0 ? undefined : { net, withheld };
});
