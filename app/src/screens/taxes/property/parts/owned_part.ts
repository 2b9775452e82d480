import type { PersonalHome, RentalProperty } from "../../../../models/index.ts";
import { shareText } from "../../../../tax/index.ts";

/** "50% yours"; of a year in which it changed, "67.2% yours over the year". */
export function ownedPart(house: PersonalHome | RentalProperty, year: number): string | false {
  const { share, earlierOwners = [], firstDay } = house;
  const hasChanged = earlierOwners.some(({ until }) => {
    const wasBefore = firstDay && Temporal.PlainDate.compare(until, firstDay) < 0;
    return !wasBefore && until.add({ days: 1 }).year === year;
  });
  return share < 1 && `${shareText(share)} yours${hasChanged ? " over the year" : ""}`;
}
