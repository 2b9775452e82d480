import { OrvChoiceField, optionsOf } from "orv_ui";
import { PropertyUse } from "../../../../models/index.ts";
import { EventDayField } from "../fields/event_day_field.tsx";
import { HomeNotice } from "../fields/home_notice.tsx";
import { SubjectField } from "../fields/subject_field.tsx";
import type { EventFields } from "../use_event_fields.ts";

export function ConvertedForm(fields: EventFields) {
  const { form, field } = fields;
  return (
    <>
      <SubjectField label="Property" {...fields} />
      {form.subject && (
        <OrvChoiceField
          label="Becomes"
          options={optionsOf(PropertyUse, [...form.convertOptions])}
          value={form.convertTo}
          onChange={field("convertPick").onChange}
        />
      )}
      <EventDayField label="From" {...fields} />
      {form.subject && <HomeNotice form={form} />}
    </>
  );
}
