import { showSnack } from "orv_ui";
import { firstTaxYear, shownPerson } from "../../../../tax/person/index.ts";
import { chosenYear } from "../../chosen_year.ts";
import { yearAdded } from "./year_added.ts";

/** Says to which year something went that was added while another one was looked at, and leads there. */
export async function tellingYear(shown: number, add: () => Promise<unknown>): Promise<void> {
  const before = shownPerson();
  await add();
  const now = shownPerson();
  const year = yearAdded(before, now, shown);
  if (!year) return;
  const show = () => {
    chosenYear.value = year;
  };
  const isOffered = year >= firstTaxYear && year <= now.today.year;
  showSnack(`Added to ${year}`, isOffered ? { label: "Show", run: show } : undefined);
}
