import type { NetLogRecord } from "./net_log_record.ts";

export interface RecordFilter {
  /** Part of the address, the method or the status. */
  readonly query: string;
  readonly failuresOnly: boolean;
}

export function filterRecords(
  records: readonly NetLogRecord[],
  { query, failuresOnly }: RecordFilter,
): readonly NetLogRecord[] {
  const wanted = query.trim().toLowerCase();
  return records.filter(
    ({ url, method, status, error }) =>
      (!failuresOnly || error !== undefined || (status ?? 0) >= 400) &&
      [url, method, String(status ?? "")].some((text) => text.toLowerCase().includes(wanted)),
  );
}
