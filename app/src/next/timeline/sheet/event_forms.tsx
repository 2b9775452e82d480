import { OrvChoiceButtons, OrvTextField, optionsOf } from "orv_ui";
import type { ComponentType } from "react";
import { type EventKind, MarriageEnd } from "../../../models/index.ts";
import { EventDayField } from "./fields/event_day_field.tsx";
import { Note } from "./fields/note.tsx";
import { SubjectField } from "./fields/subject_field.tsx";
import { AcquiredForm } from "./forms/acquired_form.tsx";
import { ConvertedForm } from "./forms/converted_form.tsx";
import { MovedForm } from "./forms/moved_form.tsx";
import { OpenedAccountForm } from "./forms/opened_account_form.tsx";
import { RelinquishedForm } from "./forms/relinquished_form.tsx";
import type { EventFields } from "./use_event_fields.ts";

/** The fields of each kind of event. */
export const eventForms: { readonly [kind in EventKind]: ComponentType<EventFields> } = {
  moved: MovedForm,
  acquired: AcquiredForm,
  relinquished: RelinquishedForm,
  converted: ConvertedForm,
  startedJob: (fields) => (
    <>
      <OrvTextField
        label="Employer"
        capitals="words"
        required
        autoFocus={!fields.form.edited.existing}
        {...fields.field("name")}
        value={fields.form.values.name ?? ""}
      />
      <EventDayField label="Started on" {...fields} />
    </>
  ),
  stoppedJob: (fields) => (
    <>
      <SubjectField label="Job" {...fields} />
      <EventDayField label="Last day" {...fields} />
    </>
  ),
  openedAccount: OpenedAccountForm,
  closedAccount: (fields) => (
    <>
      <SubjectField label="Account" {...fields} />
      <EventDayField label="Closed on" {...fields} />
    </>
  ),
  married: (fields) => <EventDayField label="Married on" {...fields} />,
  marriageEnded: (fields) => (
    <>
      {fields.form.life.marriages.length > 1 && <SubjectField label="Marriage" {...fields} />}
      <OrvChoiceButtons
        label="How"
        hideLabel
        look="segments"
        options={optionsOf(MarriageEnd)}
        {...fields.field("ending")}
      />
      <EventDayField label="Ended on" {...fields} />
      <Note>Only this sheet says how; the timeline shows the date alone.</Note>
    </>
  ),
};
