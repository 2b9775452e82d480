import type { RetirementFlow, RetirementMark, TaxYear } from "../../../models/index.ts";
import { beforeDeadline, type Movement } from "./movement.ts";
import type { GuessedMovement } from "./movement_pairs.ts";
import { isOwnIra } from "./retirement_accounts.ts";

/** A contribution is kept as the year for which it counts, and what only changed accounts by a number. */
const numbers = { rollover: 1, conversion: 2, internal: 3 } as const satisfies {
  readonly [F in RetirementFlow]?: number;
};
const flowOf = (number: number) =>
  (Object.keys(numbers) as (keyof typeof numbers)[]).find((flow) => numbers[flow] === number);

/** Where the app keeps what a movement was: what that followed from may leave the bank data before it. */
export const keptMovementKey = ({ txn }: Pick<Movement, "txn">) => `ira.was.${txn.id}`;

/** What to keep of a movement of a year's first months; nothing of what is told without the year before. */
export function toKeep({ of, txn, flow, answered, year }: Movement): number | undefined {
  if (answered || !beforeDeadline(txn) || flow === "distribution") return undefined;
  if (flow === "contribution") return year;
  return flow === "internal" && !isOwnIra(of.kind) ? undefined : numbers[flow];
}

/** What was answered of a movement, else what was kept of it with the first year of the bank data, else the guess. */
export function toldOf(
  guessed: GuessedMovement,
  mark: RetirementMark | undefined,
  firstYear: TaxYear | undefined,
): { readonly flow: RetirementFlow; readonly forYear?: number | undefined } {
  if (mark) return mark;
  const kept = firstYear?.amount(keptMovementKey(guessed));
  if (kept === undefined) return { flow: guessed.guess };
  const flow = flowOf(kept);
  return flow ? { flow } : { flow: "contribution", forYear: kept };
}
