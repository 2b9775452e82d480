import type { TxnTags } from "../../../models/index.ts";
import { isAlike } from "../feed/merge/same_txn.ts";
import { type formerIdsIn, type MonthsByAccount, txnsIn } from "../feed/whole_account.ts";

/** By account and transaction. */
export type TagsByTxn = ReadonlyMap<string, ReadonlyMap<string, TxnTags>>;

/**
 * The tags that were put on while the feed had another id for the account, under its id of today. Where the new connection
 * brings the tagged transaction once more, they are on that one.
 */
export function formerTags(
  marks: readonly TxnTags[],
  months: MonthsByAccount,
  whole: MonthsByAccount,
  formerIds: ReturnType<typeof formerIdsIn>,
): TagsByTxn {
  const byAccount = new Map<string, Map<string, TxnTags>>();
  for (const [accountId, ids] of formerIds) {
    const former = marks.filter((mark) => ids.includes(mark.accountId));
    if (former.length === 0) continue;
    const shown = new Set(txnsIn(whole.get(accountId)));
    const byTxn = new Map<string, TxnTags>();
    for (const mark of former) {
      const tagged = txnsIn(months.get(mark.accountId)).find(({ id }) => id === mark.txnId);
      const now = tagged && (shown.has(tagged) ? tagged : [...shown].find((txn) => isAlike(txn, tagged)));
      if (!now) continue;
      shown.delete(now); // each is found once
      byTxn.set(now.id, mark);
    }
    byAccount.set(accountId, byTxn);
  }
  return byAccount;
}
