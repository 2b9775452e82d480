import type { QuestionKey } from "./tax/question_key.ts";
import type { TaxDismissal } from "./tax/tax_dismissal.ts";

/** What can be dismissed besides what has to do with taxes: how its key begins. */
export type DismissalKind =
  "connect" | "account" | "hsa" | "refund" | "subscription" | "recurring" | "benefit" | "bonus";

/**
 * Under which something is stored as dismissed. Such a key never changes, and each kind has words of its own for the list
 * from which it can be brought back (`describe_dismissal.ts`).
 */
export type DismissalKey =
  DismissalKind | `${DismissalKind}:${string}` | `tax:${TaxDismissal}:${string}` | QuestionKey;
