import type { PropertyRecord } from "../../../catalog/index.ts";
import type { InterestHow } from "../../loans/interest_how.ts";
import type { ScheduleE } from "../../rentals/schedule_e.ts";
import type { CountyBill } from "./county_bill.ts";
import type { DocumentFigure } from "./line_suggestion.ts";

/** A rental's year against what is known of it from elsewhere. */
export interface RentalCheck {
  readonly form: ScheduleE;
  /** Whether the days on which it was let were typed. */
  readonly hasDays: boolean;
  /** Whether it was a home in the year, too: only a part of what its documents say is the rental's. */
  readonly changedUse: boolean;
  /** The owner's part of the property. */
  readonly share: number;
  readonly rents: DocumentFigure;
  /** None where there is surely no loan. */
  readonly interest: DocumentFigure | undefined;
  readonly interestHow: InterestHow | undefined;
  readonly taxes: DocumentFigure;
  readonly insurance: DocumentFigure;
  /** The dues of the owners' association. */
  readonly hoa: DocumentFigure;
  /** A year of the dues on the county's record, at the owner's share; none when it has none. */
  readonly hoaOnRecord: number | undefined;
  readonly county: PropertyRecord | undefined;
  readonly bill: CountyBill | undefined;
  /** What the lender took for taxes and insurance, at the owner's share. */
  readonly escrow: number | undefined;
  /** What of the escrow the tax bill leaves for the insurance, at the owner's share. */
  readonly escrowLessTax: number | undefined;
}
