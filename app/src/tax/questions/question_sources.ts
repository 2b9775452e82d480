import type { PayStub, RentalProperty, TaxAddress, TaxTxnMark, W2 } from "../../models/index.ts";
import type { MonarchCategory, MonarchTxn } from "../../monarch/index.ts";
import type { Job } from "../worksheets/jobs.ts";

/** What tax questions are asked about: the records of one taxpayer, and the bank data of the same. */
export interface QuestionSources {
  readonly addresses: readonly TaxAddress[];
  /** By id. */
  readonly categories: ReadonlyMap<string, MonarchCategory>;
  /** By transaction id. */
  readonly marks: ReadonlyMap<string, TaxTxnMark>;
  readonly rentals: readonly RentalProperty[];
  readonly transactions: readonly MonarchTxn[];
  readonly jobs: readonly Job[];
  readonly payStubs: readonly PayStub[];
  readonly w2s: readonly W2[];
  readonly today: Temporal.PlainDate;
}
