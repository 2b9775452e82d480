import { rising, sorted } from "platform";
import type { MonarchCategory, MonarchTxn } from "../../monarch/index.ts";
import { payeeKey } from "./names_match.ts";

type Txns = readonly MonarchTxn[];

/** The charges among transactions, found by who was paid. */
export class ChargeIndex {
  readonly #byMerchant = new Map<string, MonarchTxn[]>();
  /** Those that Monarch knows no merchant's id of. */
  readonly #byName = new Map<string, MonarchTxn[]>();

  constructor(transactions: Txns, categories: ReadonlyMap<string, MonarchCategory>) {
    for (const txn of transactions) {
      if (txn.amount >= 0 || !isExpense(categories.get(txn.categoryId ?? ""))) continue;
      if (txn.merchantId !== undefined) add(this.#byMerchant, txn.merchantId, txn);
      else if (txn.merchant !== undefined) add(this.#byName, payeeKey(txn.merchant), txn);
    }
    this.#byName.delete(""); // names in other alphabets have nothing in common
  }

  merchantName(merchantId: string): string | undefined {
    return this.#byMerchant.get(merchantId)?.find((charge) => charge.merchant !== undefined)?.merchant;
  }

  /** The charges of a merchant, and those that carry its name only; oldest first. */
  of(merchantId: string, name: string | undefined): Txns {
    const named = name === undefined ? undefined : this.#byName.get(payeeKey(name));
    const charges = [...(this.#byMerchant.get(merchantId) ?? []), ...(named ?? [])];
    return sorted(
      charges,
      rising((charge) => charge.date),
    );
  }
}

/** What has no category may well be an expense. */
export const isExpense = (category: MonarchCategory | undefined): boolean =>
  category === undefined || category.groupType === "expense";

function add(groups: Map<string, MonarchTxn[]>, key: string, txn: MonarchTxn): void {
  const group = groups.get(key);
  if (group) group.push(txn);
  else groups.set(key, [txn]);
}
