import { asOne, count, day, flag, list, moment, oneOf, optional, record, text, year } from "orv_db";
import { figure, figures } from "./figures.ts";

export const FilingStatus = {
  single: { label: "Single" },
  joint: { label: "Married filing jointly" },
  separate: { label: "Married filing separately" },
  head: { label: "Head of household" },
} as const;
export type FilingStatus = keyof typeof FilingStatus;

export const HsaCoverage = {
  none: { label: "No HSA plan" },
  self: { label: "Self-only" },
  family: { label: "Family" },
} as const;
export type HsaCoverage = keyof typeof HsaCoverage;

/** One person's answers and typed figures of a tax year; its route tells whose. */
export class TaxYear extends record("TaxYear", {
  year,
  ...asOne({
    filingStatus: optional(oneOf(FilingStatus)),
    /** Of a head of household whose spouse died in one of the two years before: most of a couple's figures hold still. */
    survivingSpouse: optional(flag),
  }),
  /** From this year on. */
  spouseBirthDate: optional(day),
  hsaCoverage: optional(oneOf(HsaCoverage)),
  hsaCatchUp: optional(flag),
  /** True for a backdoor Roth, false to deduct what the limits allow; unset lets the return decide. */
  iraNondeductible: optional(flag),
  dependents: optional(count),
  childrenUnder17: optional(count),
  /** The names, by payer id, of payers that have no linked account. */
  payers: optional(figures),
  /** Keys of the figures and transactions that the year's sums leave out. */
  leftOut: optional(list(text)),
  /** What was filed, by form, section and line. */
  filed: optional(figures),
  /** Everything typed in, by the key of the page that asks for it. */
  amounts: figures,
  updatedAt: moment,
}) {
  get status(): FilingStatus {
    return this.filingStatus ?? "single";
  }

  /** Whose brackets and standard deduction hold. */
  get taxedAs(): FilingStatus {
    return this.survivingSpouse && this.status === "head" ? "joint" : this.status;
  }

  /** The dependents under 17, of whom there are never more than dependents. */
  get children(): number {
    return Math.min(this.dependents ?? 0, this.childrenUnder17 ?? 0);
  }

  get leftOutSet(): Set<string> {
    return new Set(this.leftOut);
  }

  amount(key: string): number | undefined {
    return figure(this.amounts, key);
  }

  filedAt(key: string): number | undefined {
    return figure(this.filed, key);
  }
}
