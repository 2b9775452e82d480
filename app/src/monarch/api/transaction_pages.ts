import type { MonarchTxn } from "../models/index.ts";

export const pageSize = 500;

export interface TransactionPage {
  readonly rows: readonly MonarchTxn[];
  /** How many there are in all, if Monarch tells. */
  readonly total: number | undefined;
}

/**
 * The rows of all pages, each once: when some come while the pages are read, others are sent twice. When some
 * go, those behind them move up and past the next page; then all pages are read again.
 */
export async function readPages(
  read: (offset: number) => Promise<TransactionPage>,
  onProgress: (fetched: number, total: number) => void,
): Promise<readonly MonarchTxn[]> {
  for (let attempt = 1; ; attempt++) {
    const found = new Map<string, MonarchTxn>();
    const totals: number[] = [];
    for (let offset = 0; ; offset += pageSize) {
      const { rows, total } = await read(offset);
      const before = found.size;
      for (const txn of rows) found.set(txn.id, txn);
      if (total !== undefined) totals.push(total);
      onProgress(found.size, total ?? found.size);
      const isAll = total !== undefined && offset + pageSize >= total;
      if (isAll || rows.length < pageSize || found.size === before) break;
    }
    const someWent = totals.length > 0 && totals.at(-1)! < totals[0]!;
    if (!someWent || attempt === 3) return [...found.values()];
  }
}
