import type { PropertyRecord } from "../../../catalog/index.ts";

/**
 * Where a figure comes from, in words: who says so, on the button that takes it over, beside a document to come, and
 * before an amount that it knows of the whole year.
 */
export const SuggestionSource = {
  bank: { label: "Monarch", offer: "Monarch's", hint: "expect", says: "Monarch saw" },
  added: { label: "your expenses", offer: "your own", hint: "added" },
  estimate: { label: "estimate", offer: "the estimate's", hint: "estimate" },
  lastYear: {
    label: "last year",
    offer: "last year's",
    hint: "last year",
    says: "Last year's return left",
  },
  otherPremium: { label: "other premium", offer: "another year's", hint: "other premium" },
  escrow: { label: "escrow −\u00a0tax", offer: "the escrow's", hint: "escrow −\u00a0tax" },
  countyBill: { label: "county bill", offer: "the county bill's", hint: "county bill" },
  countyEstimate: { label: "county est.", offer: "the county estimate's", hint: "county est." },
  countyRecord: { label: "RentCast", offer: "the county record's", hint: "county record" },
} as const;
export type SuggestionSource = keyof typeof SuggestionSource;

/** A figure from elsewhere for what a document is going to tell, for the whole property. */
export interface LineSuggestion {
  readonly amount: number;
  readonly approximate: boolean;
  readonly source: SuggestionSource;
  /** The source in words that tell more than its own: "2025 premium". */
  readonly label?: string | undefined;
  /** How it was found, in a sentence. */
  readonly note?: string | undefined;
  /** The county's record that it comes from. */
  readonly record?: PropertyRecord | undefined;
}

/** A figure that is typed from a document, and what is known of it before. */
export interface DocumentFigure {
  /** For the whole property. */
  readonly typed: number | undefined;
  readonly suggestion: LineSuggestion | undefined;
}
