import { moment, record, text } from "orv_db";

/** Remembers that an item of the home feed was dismissed. */
export class HomeDismissal extends record("HomeDismissal", {
  key: text,
  dismissedAt: moment,
}) {}
