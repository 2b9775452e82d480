import { today, ValueNotifier } from "platform";

/** The tax year that the user chose; without one, the tab shows the one that is due. */
export const chosenYear = new ValueNotifier<number | undefined>(undefined);

export const shownYear = (): number => chosenYear.value ?? today.value.year - 1;
