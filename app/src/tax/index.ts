export type { DatedAmount } from "./dated_amount.ts";
export type { FederalFacts, RentalFigures, RetirementTotals } from "./federal/federal_facts.ts";
export { FederalInput, inputKey } from "./federal/federal_input.ts";
export { incomeOfSale, type PropertySale, type SoldProperty } from "./sales/property_sale.ts";
export { stateCode } from "./state_code.ts";
export type { SplitSpan, StateSpan } from "./worksheets/state_spans.ts";
