import type { FederalReturn, ReturnLine } from "../../../tax/index.ts";

export interface ReturnSection {
  readonly title: string;
  readonly lines: readonly ReturnLine[];
}

const line = (label: string, amount: number, note?: string): ReturnLine => ({
  label,
  amount,
  note,
  total: false,
});
const total = (label: string, amount: number): ReturnLine => ({ ...line(label, amount), total: true });
/** A line that most returns don't have. */
const rare = (label: string, amount = 0, note?: string) => (amount === 0 ? [] : [line(label, amount, note)]);

/** A federal return as people read it, from the income to what comes back. */
export function federalSections(it: FederalReturn): readonly ReturnSection[] {
  return [
    {
      title: "Income",
      lines: [...it.incomeLines, total("Adjusted gross income", it.agi)],
    },
    {
      title: "Deductions",
      lines: [
        ...(it.itemizes ? it.deductionLines : [line("Standard deduction", it.standardDeduction)]),
        ...rare("Gifts beside it", it.parts.nonItemizerCharity),
        ...rare("Senior deduction", it.seniorDeduction),
        ...rare("Overtime, tips and car loan", it.newDeductions),
        ...rare("Qualified business income", it.qbi?.deduction),
        total("Taxable income", it.taxableIncome),
      ],
    },
    {
      title: "Tax",
      lines: [
        line("Tax on that income", it.tax),
        ...rare("Alternative minimum tax", it.amt.amt),
        ...rare("Credit for dependents", -(it.credits?.nonrefundable ?? 0)),
        ...rare("Net investment income tax", it.niit),
        ...rare("Early withdrawals", it.earlyWithdrawalTax, "On top of the tax"),
        total("Total tax", it.totalTax),
      ],
    },
    {
      title: "Payments",
      lines: [
        line("Withheld", it.withheld),
        ...rare("Estimated payments", it.estimatedPayments),
        ...rare(
          "Social Security tax beyond the limit",
          it.excessSocialSecurity,
          "Each employer took it up to the year's limit",
        ),
        ...rare("Child tax credit paid out", it.credits?.refundable),
        total(it.refund < 0 ? "You owe" : "Refund", Math.abs(it.refund)),
      ],
    },
  ];
}
