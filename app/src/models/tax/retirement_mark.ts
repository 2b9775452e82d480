import { asOne, moment, oneOf, optional, record, text, year } from "orv_db";

export const RetirementFlow = {
  contribution: { label: "A contribution" },
  rollover: { label: "A rollover to another retirement account" },
  conversion: { label: "A conversion to a Roth" },
  distribution: { label: "A withdrawal" },
  internal: { label: "Not money in or out" },
} as const;
export type RetirementFlow = keyof typeof RetirementFlow;

/** What a transaction of a retirement account is. */
export class RetirementMark extends record("RetirementMark", {
  txnId: text,
  ...asOne({
    flow: oneOf(RetirementFlow),
    /** The tax year for which a contribution counts; unset while that is undecided. */
    forYear: optional(year),
  }),
  addedAt: moment,
}) {}
