import { type FederalInput, inputKey, residencyIn } from "../../../tax/index.ts";
import { homeYears, type TaxPerson } from "../../../tax/person/index.ts";
import { type FigureGroup, figureGroups } from "./figure_groups.tsx";

/** What the homes tell by themselves, so that only what comes on top of it is typed here. */
const toldByHomes: readonly FederalInput[] = ["mortgageInterest", "propertyTax"];

/** The amounts that are asked for: those of states that the year has to do with, and whatever holds something. */
export function shownInputs(person: TaxPerson, year: number, group: FigureGroup): readonly FederalInput[] {
  const taxYear = person.taxYears.get(year);
  const { addresses, workplaces, rentals } = person;
  const jobs = workplaces.filter(({ from, until }) => from.year <= year && (until?.year ?? year) >= year);
  const places = [...residencyIn(year, addresses), ...jobs, ...rentals];
  const states = new Set(places.map(({ state }) => state));
  const hasHomes = homeYears(person, year).length > 0;
  return figureGroups[group].inputs.filter((input) => {
    if (taxYear?.amount(inputKey(input)) !== undefined) return true;
    if (toldByHomes.includes(input)) return !hasHomes;
    const [, state] = /^state\.(\w+)\./.exec(inputKey(input)) ?? [];
    return state === undefined || states.has(state);
  });
}
