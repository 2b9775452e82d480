import { openDialog } from "../layers/layers.ts";
import { showSnack } from "../layers/snacks.ts";
import type { DayRange } from "./day_text.ts";

export interface DayQuestion extends DayRange {
  title: string;
  /** The day chosen so far; it may lie outside the range. */
  value?: Temporal.PlainDate | undefined;
  /** Where the calendar begins while no day is chosen; otherwise today. */
  near?: Temporal.PlainDate | undefined;
  /** Offers to have no day at all. */
  canClear?: boolean;
}

/** `day` is undefined when the user cleared it. */
export interface DayChoice {
  readonly day: Temporal.PlainDate | undefined;
}

/** The calendar weighs more than most screens, so it comes only when somebody is about to use it. */
export const loadCalendar = () => import("./day_calendar.tsx");

/** Shows a calendar. Gives nothing when it is dismissed. */
export async function pickDay(question: DayQuestion): Promise<DayChoice | undefined> {
  try {
    const { DayCalendar } = await loadCalendar();
    return await openDialog<DayChoice>(<DayCalendar {...question} />);
  } catch (error) {
    console.error("The calendar can't be shown: ", error);
    showSnack("The calendar could not be loaded. Check the connection, then load the app again.");
    return undefined;
  }
}
