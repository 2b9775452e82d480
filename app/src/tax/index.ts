export type { DatedAmount } from "./dated_amount.ts";
export type { AmtSummary } from "./federal/amt_summary.ts";
export type { DependentCredits } from "./federal/dependent_credits.ts";
export type { FederalFacts, RentalFigures, RetirementTotals } from "./federal/federal_facts.ts";
export { FederalInput, inputKey } from "./federal/federal_input.ts";
export { FederalReturn } from "./federal/federal_return.ts";
export type { FormParts } from "./federal/form_parts.ts";
export type { HsaSummary } from "./federal/hsa_summary.ts";
export type { PassiveLimit } from "./federal/passive_limit.ts";
export type { QbiSummary } from "./federal/qbi_summary.ts";
export type { ReturnLine } from "./federal/return_lines.ts";
export type { SocialSecurityWorksheet } from "./federal/social_security_worksheet.ts";
export * from "./retirement/contribution_years.ts";
export * from "./retirement/ira_limits.ts";
export * from "./retirement/rmd.ts";
export * from "./retirement/social_security.ts";
export * from "./retirement/split_into.ts";
export { incomeOfSale, type PropertySale, type SoldProperty } from "./sales/property_sale.ts";
export { stateCode } from "./state_code.ts";
export type { Adjustment } from "./states/state_adjustments.ts";
export type { StateFacts, StateInputs } from "./states/state_facts.ts";
export { type IncomeEntry, IncomeKind } from "./states/state_income.ts";
export type { StateLine, StateReturn, StateWorking } from "./states/state_return.ts";
export { stateReturns } from "./states/state_returns.ts";
export { wholeDollars } from "./whole_dollars.ts";
export { residencyIn, splitsIn, workIn } from "./worksheets/residency.ts";
export type { SplitSpan, StateSpan } from "./worksheets/state_spans.ts";
export type { ByStatus } from "./years/by_status.ts";
export { RetirementRules } from "./years/retirement_rules.ts";
export { StateRules } from "./years/state_rules.ts";
export { TaxRules } from "./years/tax_rules.ts";
export {
  figuresFor,
  figuresJson,
  rentalRecoveryMonths,
  type TaxYearFigures,
} from "./years/tax_year_figures.ts";
