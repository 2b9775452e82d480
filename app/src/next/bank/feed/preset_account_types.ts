import type { NextStore } from "../../store/next_store.ts";
import { inferAccountType } from "./infer_account_type.ts";

/** Gives the timeline's accounts that come from the bank feed the type that their names speak of, if they have none. */
export async function presetAccountTypes(store: NextStore): Promise<void> {
  const saved = store.timeline.holdings.flatMap(({ opened: shown }) => {
    if (shown.source !== "simplefin" || shown.accountType) return [];
    const name = store.bankAccount(shown.externalId)?.name;
    const accountType =
      name === undefined ? undefined : inferAccountType(name, shown.holding ?? "creditCard");
    return accountType ? { event: shown.copyWith({ accountType }), shown } : [];
  });
  if (saved.length === 0) return;
  console.debug(`Presetting account types on ${saved.length} account(s)`);
  await store.outsideUndo((it) => it.changeEvents({ saved, deleted: [] }));
}
