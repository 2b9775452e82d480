import { showOrvSheet } from "orv_ui";
import type { EventKind, LifeEvent } from "../../../models/index.ts";
import type { Given } from "./edited_event.ts";
import { EventSheet } from "./event_sheet.tsx";

/** Opens the sheet in which an event of a kind is added or, when one is given, changed or deleted. */
export const showEventSheet = (kind: EventKind, given: Given = {}): Promise<void> =>
  showOrvSheet<void>(<EventSheet kind={kind} {...given} />);

export const editEvent = (event: LifeEvent): Promise<void> => showEventSheet(event.kind, { existing: event });
