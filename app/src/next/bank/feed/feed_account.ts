import type { BankAccount } from "../../../models/index.ts";

/** An account of the bank feed. */
export type FeedAccount = Pick<
  BankAccount,
  "id" | "name" | "org" | "currency" | "balanceCents" | "balanceAt" | "missingSince"
>;
