import { PropertyRecords } from "../../../catalog/index.ts";
import { wholeDollars } from "../../whole_dollars.ts";
import type { TaxPerson } from "../tax_person.ts";
import type { LineSuggestion } from "./line_suggestion.ts";

/** What the county asks for, or is going to. */
export interface CountyBill {
  readonly amount: number;
  /** Whether it was reckoned from how the assessment moved. */
  readonly estimated: boolean;
  /** The one that it is for; an earlier one while the year's own isn't posted. */
  readonly year: number;
}

/** The county's record of an address, as far as it is on the device. */
export const countyRecordOf = (address: string | undefined, { countyRecords }: TaxPerson) =>
  address === undefined ? undefined : countyRecords.get(PropertyRecords.normalize(address));

/** Whether it is the county's bill for a year, an earlier one, or an estimate. */
export function countySource(bill: CountyBill, year: number): Pick<LineSuggestion, "source" | "label"> {
  if (bill.estimated) return { source: "countyEstimate" };
  return { source: "countyBill", label: bill.year === year ? undefined : `county ${bill.year}` };
}

interface Escrow {
  /** The owner's part of what went into it in the year. */
  readonly paid: number;
  readonly bill: CountyBill | undefined;
  readonly year: number;
  /** The owner's part of the property. */
  readonly share: number;
  readonly isRental: boolean;
  /** Why there is no bill, as far as that is known. */
  readonly whyNoBill?: string;
}

/** What can be told of the taxes and the insurance that a lender paid together. */
export function escrowNote({ paid, bill, year, share, isRental, whyNoBill = "" }: Escrow): string {
  const start = `Escrow paid about ${wholeDollars(paid)}`;
  if (!bill)
    return `${start}: the tax bill and insurance together. The 1098 or escrow statement splits it.${whyNoBill}`;
  const tax = bill.amount * share;
  const which = bill.estimated
    ? `the county's ${year} bill as its ${year} assessment puts it`
    : `the county's ${bill.year} bill${bill.year === year ? "" : ` (no ${year} one yet)`}`;
  const insurance = wholeDollars(Math.max(0, paid - tax));
  const lost = isRental ? "" : ", which a home you live in cannot deduct";
  return `${start}: ${wholeDollars(tax)} is ${which}, from RentCast, so about ${insurance} was insurance${lost}. The escrow statement settles both.`;
}
