import type { CorvaneStore } from "../../services/corvane_store.ts";

/** The records that the home feed is made of. `CorvaneStore.instance` has them. */
export type HomeRecords = Pick<
  CorvaneStore,
  "cards" | "benefitUses" | "subscriptions" | "payments" | "services" | "reimbursements" | "dismissals"
>;
