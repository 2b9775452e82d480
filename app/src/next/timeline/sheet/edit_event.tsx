import { showOrvSheet } from "orv_ui";
import type { EventKind, LifeEvent } from "../../../models/index.ts";
import { EventSheet } from "./event_sheet.tsx";

interface Given {
  /** Of a new event, where it is known. */
  date?: Temporal.PlainDate;
  existing?: LifeEvent;
}

/** Opens the sheet in which an event of a kind is added or, when one is given, changed or deleted. */
export const showEventSheet = (kind: EventKind, given: Given = {}): Promise<void> =>
  showOrvSheet<void>(<EventSheet kind={kind} {...given} />);

export const editEvent = (event: LifeEvent): Promise<void> => showEventSheet(event.kind, { existing: event });
