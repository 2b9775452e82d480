import type { WorkedYear } from "./worked_year.ts";

/** Something that the app doesn't work out, told to those whose taxes it may change. */
export interface LeftOut {
  /** What it mostly comes to for them, in dollars: what is worth most stands first. */
  readonly worth: number | ((it: WorkedYear) => number);
  readonly text: string | ((it: WorkedYear) => string);
  readonly concerns: (it: WorkedYear) => boolean;
}
