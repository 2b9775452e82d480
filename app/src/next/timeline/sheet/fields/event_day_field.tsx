import { OrvDayField } from "orv_ui";
import { useMemo } from "react";
import type { EventFields } from "../use_event_fields.ts";

const first = Temporal.PlainDate.from("1950-01-01");

/** The day of the event, from 1950 to the end of next year. */
export function EventDayField({ label, form, field }: EventFields & { label: string }) {
  const { year } = form.today;
  const last = useMemo(() => Temporal.PlainDate.from({ year: year + 1, month: 12, day: 31 }), [year]);
  return <OrvDayField label={label} first={first} last={last} required {...field("date")} />;
}
