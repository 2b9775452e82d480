import { amount, asOne, day, moment, oneOf, optional, record, text } from "orv_db";
import { figures } from "./figures.ts";

export const HomeUse = {
  main: { label: "Main home" },
  second: { label: "Second home" },
  other: { label: "Other — land, or held for family" },
} as const;
export type HomeUse = keyof typeof HomeUse;

export const HomeEnd = {
  sold: { label: "Sold" },
  rented: { label: "Turned into a rental" },
} as const;
export type HomeEnd = keyof typeof HomeEnd;

/** A home that is lived in or held, with what deductions and a sale need to know of it. */
export class PersonalHome extends record("PersonalHome", {
  id: text,
  name: text,
  state: text,
  monarchPropertyAccountId: optional(text),
  monarchMortgageAccountId: optional(text),
  /** In percent; counts when the linked loan tells none. */
  mortgageRate: optional(amount),
  use: optional(oneOf(HomeUse)),
  /** The household's percent; unset means all of it. */
  ownershipPercent: optional(amount),
  /** The taxpayers' percents, by taxpayer id. */
  shares: optional(figures),
  from: optional(day),
  /** The rental that it was before. */
  fromRentalId: optional(text),
  purchasePrice: optional(amount),
  purchasedOn: optional(day),
  ...asOne({
    /** Its last day as a home. */
    until: optional(day),
    endedAs: optional(oneOf(HomeEnd)),
    /** The rental that it became. */
    toRentalId: optional(text),
  }),
  mainFrom: optional(day),
  /** Its last day as the main home. */
  mainUntil: optional(day),
  salePrice: optional(amount),
  saleCosts: optional(amount),
  address: optional(text),
  addedAt: moment,
}) {
  /** The part that belongs to whoever sees it: 0.5. */
  get share(): number {
    return (this.ownershipPercent ?? 100) / 100;
  }
}
