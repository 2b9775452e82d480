import { OrvInterval, type OrvIntervalUnit } from "platform";

/** Makes the interval of so many terms, each `units` long; an unset count or one below 1 is one term. */
export const every =
  (unit: OrvIntervalUnit, units = 1) =>
  (count?: number): OrvInterval =>
    new OrvInterval(unit, units * Math.max(1, count ?? 1));
