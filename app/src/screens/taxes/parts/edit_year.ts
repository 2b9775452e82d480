import { showSnack } from "orv_ui";
import { wordsFor } from "platform";
import type { TaxYear } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";

/** Changes a year at every tap, also when one follows the other before it is stored: each adds to the one before. */
export async function editYear(year: number, change: (year: TaxYear) => TaxYear): Promise<void> {
  try {
    await CorvaneStore.instance.editTaxYear(year, change);
  } catch (error) {
    console.error("A tax year could not be saved: ", error);
    showSnack(`Could not save: ${wordsFor(error)}`);
  }
}
