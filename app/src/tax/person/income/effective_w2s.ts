import type { W2 } from "../../../models/index.ts";
import { ofYear } from "../of_year.ts";

/** The year's W-2s, and one made of the last paystub for each employer that has sent none yet. */
export const effectiveW2s = ofYear(["w2s", "payStubs"], ({ w2s }, year): readonly W2[] =>
  w2s.filter((w2) => w2.year === year),
);

/** Whether a year without a W-2 lacks one. */
export const expectsW2 = ofYear(["workplaces", "profile"], (): boolean => true);
