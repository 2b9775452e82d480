import { ReceiptStore } from "../../services/receipt_store.ts";
import { keepAccountRows } from "./keep_account_rows.tsx";
import { keepBankData } from "./keep_bank_data.ts";
import { keepCatalog } from "./keep_catalog.ts";

/** Starts what goes on while the shell is shown, whatever tab that is. Returns how to stop. */
export function startBackground(): () => void {
  ReceiptStore.instance.tidy().catch((error) => console.warn("Old receipts could not be deleted: ", error));
  const stops = [keepAccountRows(), keepBankData(), keepCatalog()];
  return () => {
    for (const stop of stops) stop();
  };
}
