import { rising, sorted } from "platform";
import type { TaxAddress } from "../../models/index.ts";
import { stateCode } from "../state_code.ts";

/** The first day in another state. */
export interface Move {
  readonly date: Temporal.PlainDate;
  /** The state moved to, as typed. */
  readonly state: string;
}

/** The moves to another state within a year, in order. Whoever moves on 1 January lives there all year. */
export function movesIn(year: number, addresses: readonly TaxAddress[]): readonly Move[] {
  const homes = sorted(
    addresses.filter(({ state }) => stateCode(state)),
    rising(({ from }) => from.toString()),
  );
  const isNewState = (i: number) => i === 0 || stateCode(homes[i]!.state) !== stateCode(homes[i - 1]!.state);
  return homes
    .filter(({ from }, i) => from.year === year && from.dayOfYear > 1 && isNewState(i))
    .map(({ from, state }) => ({ date: from, state }));
}
