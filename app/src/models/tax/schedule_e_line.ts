/** The lines of Schedule E that a rental fills, in their order on the form. */
export const ScheduleELine = {
  rents: { number: 3, label: "Rents received" },
  advertising: { number: 5, label: "Advertising" },
  auto: { number: 6, label: "Auto and travel" },
  cleaning: { number: 7, label: "Cleaning and maintenance" },
  commissions: { number: 8, label: "Commissions" },
  insurance: { number: 9, label: "Insurance" },
  professional: { number: 10, label: "Legal and other professional fees" },
  management: { number: 11, label: "Management fees" },
  mortgageInterest: { number: 12, label: "Mortgage interest paid to banks" },
  otherInterest: { number: 13, label: "Other interest" },
  repairs: { number: 14, label: "Repairs" },
  supplies: { number: 15, label: "Supplies" },
  taxes: { number: 16, label: "Taxes" },
  utilities: { number: 17, label: "Utilities" },
  depreciation: { number: 18, label: "Depreciation" },
  other: { number: 19, label: "Other" },
} as const;
export type ScheduleELine = keyof typeof ScheduleELine;
