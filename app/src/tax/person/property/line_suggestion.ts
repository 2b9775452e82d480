import type { PropertyRecord } from "../../../catalog/index.ts";

/** A figure from elsewhere for what a document is going to tell, for the whole property. */
export interface LineSuggestion {
  readonly amount: number;
  readonly approximate: boolean;
  /** Who or what says so: "Monarch", "county bill". */
  readonly label: string;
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
