import type { LifeEvent } from "../../../models/index.ts";
import { dayOrder } from "../life/day_order.ts";
import type { Span } from "../life/span.ts";
import type { Timeline } from "../life/timeline.ts";

/** What stands on the timeline's line, one below the other. */
export type LaneItem =
  | { readonly key: string; readonly year: number }
  | { readonly key: string; readonly event: LifeEvent }
  | { readonly key: string; readonly gap: Span };

const yearOf = (item: LaneItem) => {
  if ("year" in item) return item.year;
  return "event" in item ? item.event.date.year : item.gap.start.year;
};

/**
 * The newest first, under the number of each year. Times without a home stand above the event with which they began. A
 * mortgage and a move-in that belong to a purchase are told by its own row.
 */
export function laneOf(timeline: Timeline): readonly LaneItem[] {
  const gaps = [...timeline.gaps]; // the last one is the newest
  const items: LaneItem[] = [];
  const add = (item: LaneItem) => {
    const year = yearOf(item);
    const before = items.at(-1);
    if (!before || yearOf(before) !== year) items.push({ key: `${year}`, year });
    items.push(item);
  };
  const addGaps = (isNext: (gap: Span) => boolean) => {
    for (let gap = gaps.at(-1); gap && isNext(gap); gap = gaps.at(-1)) {
      gaps.pop();
      add({ key: `gap ${gap.start}`, gap });
    }
  };
  for (const event of timeline.events.toReversed()) {
    if (timeline.partOfAcquisition(event)) continue;
    addGaps(({ start }) => dayOrder(start) >= dayOrder(event.date));
    add({ key: event.id, event });
  }
  addGaps(() => true);
  return items;
}
