import { OrvChoiceField } from "orv_ui";
import type { EventFields } from "../use_event_fields.ts";

/** What is sold, converted, stopped, closed or ended. */
export const SubjectField = ({ label, form, field }: EventFields & { label: string }) => (
  <OrvChoiceField
    label={label}
    required
    options={form.subjects}
    value={form.subject}
    onChange={field("subject").onChange}
  />
);
