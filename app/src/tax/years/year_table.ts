import type { CreditLimits } from "./credit_limits.ts";
import type { FederalFigures } from "./federal_figures.ts";
import type { RetirementFigures } from "./retirement_figures.ts";
import type { StateFigures } from "./state_figures.ts";

/** All figures of tax law for one year. */
export interface YearTable {
  readonly federal: FederalFigures;
  readonly retirement: RetirementFigures;
  readonly states: { readonly DC: StateFigures; readonly NC: StateFigures; readonly SC: StateFigures };
  readonly credits: CreditLimits;
  /** What the figures were taken from. */
  readonly sources: readonly string[];
}
