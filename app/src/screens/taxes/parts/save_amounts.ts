import { withFigure } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import type { Typed } from "./ask_figures.tsx";

/** Writes figures of a year by their keys. One without a value is as if it had never been typed; 0 counts as typed. */
export const saveAmounts = (year: number, changes: Typed) =>
  CorvaneStore.instance.editTaxYear(year, (it) =>
    it.copyWith({
      amounts: Object.entries(changes).reduce(
        (amounts, [key, value]) => withFigure(amounts, key, value),
        it.amounts,
      ),
    }),
  );
