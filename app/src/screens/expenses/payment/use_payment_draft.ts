import { useListened } from "platform/react";
import { useCallback, useRef, useState } from "react";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { PaymentDraft } from "./payment_draft.ts";

/** Stays the same, so that a long list of services isn't drawn anew with every letter that is typed. */
export type EditPayment = (change: (draft: PaymentDraft) => PaymentDraft) => void;

/** The draft of a payment over what the store has, and over the service that is edited beside it. */
export function usePaymentDraft(
  start: Omit<Parameters<typeof PaymentDraft.of>[0], "groups">,
): readonly [PaymentDraft, EditPayment] {
  const { edited } = start;
  const groups = useListened(CorvaneStore.instance, (store) => store.expenseGroups);
  const [kept, setDraft] = useState(() => PaymentDraft.of({ ...start, groups }));
  const latest = useRef({ groups, edited });
  latest.current = { groups, edited };
  const edit = useCallback<EditPayment>((change) => {
    const { groups, edited } = latest.current;
    setDraft((before) => change(before.over(groups, edited)));
  }, []);
  return [kept.over(groups, edited), edit];
}
