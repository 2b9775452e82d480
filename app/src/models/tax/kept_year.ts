import { amount, day, flag, map, moment, nested, oneOf, optional, record, text, year } from "orv_db";
import { RetirementFlow } from "./retirement_mark.ts";

/**
 * What the bank data showed of a home in an ended year. It loses a loan that is paid off or refinanced, and each January
 * the payments of its oldest year.
 */
export class KeptHome extends record("KeptHome", {
  interest: optional(amount),
  escrow: optional(amount),
  /** What was paid to the county. */
  tax: optional(amount),
}) {}

/** What in the IRAs of one person had been taxed when the year ended. */
export class KeptBasis extends record("KeptBasis", {
  amount,
  /** Whether the question is open what was there before the bank data began. */
  isOpen: optional(flag),
}) {}

/** What a movement of a year's first months was: what that followed from may leave the bank data before it. */
export class KeptFlow extends record("KeptFlow", {
  flow: oneOf(RetirementFlow),
  /** The tax year for which a contribution counts. */
  forYear: optional(year),
}) {}

/** A movement of retirement money itself, for the returns of years that the bank data has forgotten. */
export class KeptMovement extends record("KeptMovement", {
  accountId: text,
  date: day,
  amount,
  flow: oneOf(RetirementFlow),
  forYear: optional(year),
  /** What of it reached another retirement account, if tax was withheld. */
  arrived: optional(amount),
}) {}

/** What the app has worked out of an ended year, for when the bank data no longer reaches so far. Nobody types here. */
export class KeptYear extends record("KeptYear", {
  year,
  /** By the home's id. */
  homes: map(nested(KeptHome)),
  /** What was in an account as the year ended, by its id. */
  balances: map(amount),
  /** By whose IRAs they are. */
  bases: map(nested(KeptBasis)),
  /** By the transaction's id; so are the movements. */
  flows: map(nested(KeptFlow)),
  movements: map(nested(KeptMovement)),
  /** What a pension paid out each time, by its payer's id. */
  pensions: map(amount),
  updatedAt: moment,
}) {}
