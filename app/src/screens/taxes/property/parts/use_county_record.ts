import { useListened } from "platform/react";
import { useCallback, useEffect } from "react";
import { type PropertyRecord, PropertyRecords } from "../../../../catalog/index.ts";
import { homeYears, rentalForms, type TaxPerson } from "../../../../tax/person/index.ts";

/** What the county says of an address. Without a record for the year it is asked, and answers later. */
export function useCountyRecord(address: string | undefined, year?: number): PropertyRecord | undefined {
  const read = useCallback(
    (records: PropertyRecords) => records.recordFor(address, { year }),
    [address, year],
  );
  return useListened(PropertyRecords.instance, read);
}

/** Asks about all homes and rentals of a year, so that its figures don't wait until their pages are opened. */
export function useCountyRecords(person: TaxPerson, year: number): void {
  const homes = homeYears(person, year).map(({ home }) => home);
  const rentals = rentalForms(person, year).map(({ property }) => property);
  useEffect(() => {
    for (const { address } of [...homes, ...rentals]) PropertyRecords.instance.recordFor(address, { year });
  });
}

/** Whether its answer is on its way. */
export const useIsCountyAsked = (address: string | undefined): boolean =>
  useListened(PropertyRecords.instance, (records) => records.statusOf(address) === "asking");
