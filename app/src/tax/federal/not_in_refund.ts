/** What can change a refund and isn't worked out here. Whoever shows one says so beside it. */
export const notInRefund = {
  earnedIncomeCredit: "the earned income credit",
  premiumCredit: "the premium tax credit for health insurance",
  otherCredits:
    "credits for child care, education, retirement savings, adoption, foreign tax, and the elderly or disabled",
  medicareTax: "the Additional Medicare Tax on high wages",
  selfEmploymentTax: "self-employment tax",
  newDeductions: "deductions for tips, overtime and car loans",
  blindness: "what blindness adds to the standard deduction",
} as const;
