interface Input {
  readonly label: string;
  /** What belongs there. */
  readonly help: string;
  /** Whether a negative amount can be typed. */
  readonly signed?: true;
  /** The key of its amount, where that isn't the member's own name. */
  readonly stateKey?: string;
}

const inputs = {
  interest: {
    label: "Other taxable interest",
    help: "1099-INT box 1, from payers that have no form on this page",
  },
  ordinaryDividends: {
    label: "Other ordinary dividends",
    help: "1099-DIV box 1a, from payers that have no form on this page",
  },
  qualifiedDividends: { label: "Other qualified dividends", help: "1099-DIV box 1b" },
  capitalGains: {
    label: "Other capital gain or loss",
    help: "1099-B, from payers that have no row for it on this page: short and long term together. A loss is negative.",
    signed: true,
  },
  longTermGains: {
    label: "Other long-term part",
    help: "Of those other gains, the long-term part, taxed at the lower rates",
    signed: true,
  },
  shortLossCarried: {
    label: "Short-term loss carried in",
    help: "What your sales lost last year and didn't count then: line 8 of the Capital Loss Carryover Worksheet",
  },
  longLossCarried: {
    label: "Long-term loss carried in",
    help: "The same of what you had held for more than a year: line 13 of that worksheet",
  },
  otherIncome: {
    label: "Other income",
    help: "Anything else on Schedule 1, part I, such as unemployment benefits, and what work of your own left after its costs. A loss is negative.",
    signed: true,
  },
  ownWork: {
    label: "Part from work of your own",
    help: "Of that other income, what work of your own left after its costs: 0 if all is from something else, such as unemployment benefits",
  },
  adjustments: {
    label: "Adjustments to income",
    help: "Student loan interest, educator expenses and whatever else of Schedule 1, part II, has no place of its own here",
  },
  newDeductions: {
    label: "Overtime, tips and a car loan",
    help: "What Schedule 1-A deducts for them, without its part for seniors, which comes off by itself. No state here takes it.",
  },
  mortgageInterest: {
    label: "Mortgage interest on a home you live in",
    help: "1098 box 1. A rental's goes on its own Schedule E, not here.",
  },
  propertyTax: {
    label: "Property tax on a home you live in",
    help: "A rental's goes on its own Schedule E, not here.",
  },
  charity: { label: "Charitable gifts", help: "Cash and goods" },
  medical: { label: "Medical and dental expenses", help: "Counted above 7.5% of AGI" },
  stateTaxPaid: {
    label: "State and local income tax paid beyond withholding",
    help: "Estimated payments and last year's balance, as you sent them during the year: they lower your federal income if you itemize. Blank counts the state's estimated payments.",
  },
  estimatedPayments: {
    label: "Federal estimated payments",
    help: "1040-ES payments for the year, last year's refund applied to it, what you sent with an extension, and tax withheld on a 1099-G or W-2G",
  },
  hsaDirect: {
    label: "HSA contributions you made yourself",
    help: "Not through payroll: deducted on Form 8889",
  },
  passiveCarryover: {
    label: "Rental losses carried in",
    help: "Losses on your rentals that didn't count last year, and so may this year: the unallowed losses of last year's Form 8582",
  },
  qbiCarryover: {
    label: "Qualified business loss carried in",
    help: "A loss of last year's business, which makes this year's deduction for business income smaller: line 16 of last year's Form 8995 (8995-A line 39)",
  },
  amtAdjustments: {
    label: "AMT adjustments",
    help: "Few people have any: income that only the alternative minimum tax counts, such as the gain on stock options (ISOs) that you used and kept, or interest on private activity bonds (Form 6251)",
    signed: true,
  },
  usInterest: {
    label: "U.S. Treasury interest",
    help: "Of your taxable interest, what came from U.S. bonds, bills and notes (1099-INT box 3), unless a form on this page has it. No state taxes it.",
  },
  muniInterest: {
    label: "Other tax-exempt interest",
    help: "1099-INT box 8, from payers that have no form on this page: bonds of states and cities. It can make Social Security taxable.",
  },
  ownMuniInterest: {
    label: "Part from your own state",
    help: "Of that tax-exempt interest, what came from bonds of the state you file in. The rest is added back there.",
  },
  stateTaxRefund: {
    label: "State tax refund in income",
    help: "Of other income: what is taxed of a state or local income tax refund (1099-G box 2). It is taxed only if you itemized the year before. The states take it back out.",
  },
  ncEstimated: {
    label: "N.C. estimated payments",
    help: "Counts on your N.C. return: NC-40 payments for the year, last year's refund applied to it, and N.C. tax withheld on a 1099-G",
    stateKey: "state.NC.estimated",
  },
  ncAdditions: {
    label: "Other N.C. additions",
    help: "What Schedule S, Part A adds beyond interest of other states' bonds, which is in already: bonus depreciation, Section 179 and the rest",
    stateKey: "state.NC.additions",
  },
  ncDeductions: {
    label: "Other N.C. deductions",
    help: "What Schedule S, Part B takes off and isn't in yet. Social Security, Bailey and military retirement pay, U.S. interest and a state refund come off by themselves: don't type them here.",
    stateKey: "state.NC.subtractions",
  },
  dcEstimated: {
    label: "D.C. estimated payments",
    help: "Counts on your D.C. return: D-40ES payments for the year, last year's refund applied to it, and D.C. tax withheld on a 1099-G",
    stateKey: "state.DC.estimated",
  },
  dcAdditions: {
    label: "Other D.C. additions",
    help: "What Schedule I, Calculation A adds for your months in D.C.: bonus depreciation and the rest",
    stateKey: "state.DC.additions",
  },
  dcSubtractions: {
    label: "Other D.C. subtractions",
    help: "What Schedule I, Calculation B takes off and isn't in yet, such as the college savings plan and, from 62 on, a survivor's pension from D.C. or the federal government. Social Security, U.S. interest and a state refund come off by themselves.",
    stateKey: "state.DC.subtractions",
  },
  scEstimated: {
    label: "S.C. estimated payments",
    help: "Counts on your S.C. return: SC1040ES payments for the year, last year's refund applied to it, and S.C. tax withheld on a 1099-G",
    stateKey: "state.SC.estimated",
  },
  scAdditions: {
    label: "Other S.C. additions",
    help: "What SC1040 line e (Schedule NR line 32) adds beyond interest of other states' bonds and the federal deductions that S.C. doesn't allow, which are in already: bonus depreciation and the rest, S.C.'s part",
    stateKey: "state.SC.additions",
  },
  scSubtractions: {
    label: "Other S.C. subtractions",
    help: "What SC1040 line v (Schedule NR line 41) takes off and isn't in yet, such as for dependents under 6, and for a late spouse's pension beside one of your own, S.C.'s part. The deductions for retirement, military ones too, and for age 65, Social Security, U.S. interest and a state refund come off by themselves: don't type them here.",
    stateKey: "state.SC.subtractions",
  },
} as const satisfies { readonly [member: string]: Input };
export type FederalInput = keyof typeof inputs;

/** The amounts of a year that a person types, in the order in which they are asked for. */
export const FederalInput: { readonly [M in FederalInput]: Input } = inputs;

/** The key under which a tax year keeps the amount. */
export function inputKey(member: FederalInput): string {
  return FederalInput[member].stateKey ?? member;
}
