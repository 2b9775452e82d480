import { useListened } from "platform/react";
import { useCallback } from "react";
import { type PropertyRecord, PropertyRecords } from "../../../../catalog/index.ts";

/** What the county says of an address. Without a record for the year it is asked, and the answer shows when it comes. */
export function useCountyRecord(address: string | undefined, year?: number): PropertyRecord | undefined {
  const read = useCallback(
    (records: PropertyRecords) => records.recordFor(address, { year }),
    [address, year],
  );
  return useListened(PropertyRecords.instance, read);
}

/** Whether its answer is on its way. */
export const useIsCountyAsked = (address: string | undefined): boolean =>
  useListened(PropertyRecords.instance, (records) => records.statusOf(address) === "asking");
