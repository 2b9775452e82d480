import { amount, day, optional, record } from "orv_db";
import { figures } from "./figures.ts";

/** Who owned a home or rental up to a day, before a part of it was bought, sold or given. */
export class EarlierOwners extends record("EarlierOwners", {
  until: day,
  /** The household's percent; unset means all of it. */
  ownershipPercent: optional(amount),
  /** The taxpayers' percents, by taxpayer id. */
  shares: optional(figures),
  /** What that part cost whoever got it; unset where its old cost went on, as after a divorce. */
  paid: optional(amount),
}) {}
