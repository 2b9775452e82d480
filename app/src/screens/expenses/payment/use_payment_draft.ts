import { useListened } from "platform/react";
import { useState } from "react";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { PaymentDraft } from "./payment_draft.ts";

export type EditPayment = (change: (draft: PaymentDraft) => PaymentDraft) => void;

/** The draft of a payment over what the store has, and over the service that is edited beside it. */
export function usePaymentDraft(
  start: Omit<Parameters<typeof PaymentDraft.of>[0], "groups">,
): readonly [PaymentDraft, EditPayment] {
  const groups = useListened(CorvaneStore.instance, (store) => store.expenseGroups);
  const [kept, setDraft] = useState(() => PaymentDraft.of({ ...start, groups }));
  const refreshed = (draft: PaymentDraft) => draft.over(groups, start.edited);
  return [refreshed(kept), (change) => setDraft((before) => change(refreshed(before)))];
}
