import { PersonalHome, withFigure } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { type HouseInterest, homeKey } from "../../../tax/person/index.ts";
import { saveAmounts } from "../parts/save_amounts.ts";

/** Saves what the 1098 of a house says of a year, where it is stored already. */
export function saveInterest(
  { storedWith }: HouseInterest,
  year: number,
  amount: number | undefined,
): ReturnType<typeof saveAmounts> {
  const { id } = storedWith;
  return storedWith instanceof PersonalHome
    ? saveAmounts(year, { [homeKey(id, "interest")]: amount })
    : CorvaneStore.instance.editRentalYear(id, year, (it) =>
        it.copyWith({ amounts: withFigure(it.amounts, "mortgageInterest", amount) }),
      );
}
