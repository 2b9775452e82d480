import { type FederalInput, inputKey } from "../../../tax/index.ts";
import { homeYears, stateYear, type TaxPerson } from "../../../tax/person/index.ts";
import { type FigureGroup, figureGroups } from "./figure_groups.tsx";

/** Whether the homes tell an amount by themselves, so that only what comes on top of it is typed here. */
function isToldByHomes(person: TaxPerson, year: number, input: FederalInput): boolean {
  const homes = homeYears(person, year);
  // Land, and what is held for family, has no interest that counts.
  if (input === "mortgageInterest") return homes.some(({ home }) => home.use !== "other");
  return input === "propertyTax" && homes.length > 0;
}

/** The amounts that are asked for: those of states that have a return for the year, and whatever holds something. */
export function shownInputs(person: TaxPerson, year: number, group: FigureGroup): readonly FederalInput[] {
  const taxYear = person.taxYears.get(year);
  const states = new Set(stateYear(person, year).map(({ state }) => state));
  return figureGroups[group].inputs.filter((input) => {
    if (taxYear?.amount(inputKey(input)) !== undefined) return true;
    // A part is asked for once there is a whole.
    if (input === "ownMuniInterest") return taxYear?.amount("muniInterest") !== undefined;
    const [, state] = /^state\.(\w+)\./.exec(inputKey(input)) ?? [];
    return !isToldByHomes(person, year, input) && (state === undefined || states.has(state));
  });
}

/** How an amount stands to what is known already, where that isn't plain. */
export const noteOnInput = (person: TaxPerson, year: number, input: FederalInput): string | undefined =>
  isToldByHomes(person, year, input) ? "Added to what your homes tell" : undefined;
