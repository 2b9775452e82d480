import { MonarchRecurring } from "../../../insights/index.ts";

/** How Monarch's code for a frequency reads: "Every 2 weeks". */
export const frequencyLabel = (code: string): string =>
  code.startsWith("semimonthly") ? "Twice a month" : MonarchRecurring.billingFor(code).interval.label;
