import { wholeDollars } from "../../../tax/index.ts";

/** What is wrong with an amount that is typed as a part of another one, once both are there. */
export const partProblem = (part = 0, whole = part): string | undefined =>
  part > whole ? `More than the whole ${wholeDollars(whole)}` : undefined;
