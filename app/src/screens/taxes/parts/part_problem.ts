import { wholeDollars } from "../../../tax/index.ts";

/** What is wrong with an amount that is typed as a part of another one, once both are there. */
export const partProblem = (part = 0, whole = part): string | undefined =>
  part > whole ? `More than the whole ${wholeDollars(whole)}` : undefined;

/** What is wrong with an amount before a move: since 1 January, and so with what had come in before each earlier one. */
export function beforeMoveProblem(
  before: number | undefined,
  earlier: readonly (number | undefined)[],
): string | undefined {
  const least = Math.max(0, ...earlier.map((amount) => amount ?? 0));
  if (before === undefined || before >= least) return undefined;
  return `Less than the ${wholeDollars(least)} before the earlier move, which count here, too`;
}
