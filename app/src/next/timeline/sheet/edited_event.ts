import type { EventKind, LifeEvent } from "../../../models/index.ts";
import { Timeline } from "../life/timeline.ts";
import type { ConnectionChoice } from "./connection_choice.ts";

/** What the sheet is given: an event that exists, or what is known of a new one. */
export interface Given {
  readonly existing?: LifeEvent;
  readonly date?: Temporal.PlainDate;
  readonly connection?: ConnectionChoice;
  /** The first day that the bank feed shows of an account. */
  readonly seenOn?: Temporal.PlainDate | undefined;
}

/** What the sheet is open for, as it was then. */
export interface EditedEvent {
  readonly kind: EventKind;
  /** Undefined for a new event. */
  readonly existing: LifeEvent | undefined;
  /** What was recorded with an existing purchase on its day: its date changes with the purchase's. */
  readonly mortgage: LifeEvent | undefined;
  readonly moveIn: LifeEvent | undefined;
}

export function editedEvent(
  kind: EventKind,
  existing: LifeEvent | undefined,
  timeline: Timeline,
): EditedEvent {
  const parts = existing?.kind === "acquired" ? timeline.withAcquisition(existing) : undefined;
  return { kind, existing, mortgage: parts?.mortgage, moveIn: parts?.moveIn };
}

/** The life around an edited event: what follows from that event itself must not decide what it can become. */
export function lifeWithout({ existing, moveIn }: EditedEvent, timeline: Timeline): Timeline {
  const edited = [existing?.id, moveIn?.id];
  return existing ? new Timeline(timeline.events.filter(({ id }) => !edited.includes(id))) : timeline;
}
