import { OrvChoiceButtons, OrvChoiceField, optionsOf } from "orv_ui";
import { Acquisition, PropertyUse } from "../../../../models/index.ts";
import { EventDayField } from "../fields/event_day_field.tsx";
import { HomeFields } from "../fields/home_fields.tsx";
import { HomeNotice } from "../fields/home_notice.tsx";
import { Note } from "../fields/note.tsx";
import { OwnHomeNotice } from "../fields/own_home_notice.tsx";
import { PurchaseFields } from "../fields/purchase_fields.tsx";
import type { EventFields } from "../use_event_fields.ts";

const uses = optionsOf(PropertyUse);

export function AcquiredForm(fields: EventFields) {
  const { form, field } = fields;
  return (
    <>
      <OrvChoiceButtons
        label="How"
        hideLabel
        look="segments"
        options={optionsOf(Acquisition)}
        {...field("acquisition")}
      />
      <HomeFields {...fields} />
      {form.isUsedByMoves ? (
        <Note>
          Bought to live in: it’s your primary residence while you live there, which the moves on the timeline
          say.
        </Note>
      ) : (
        <OrvChoiceField
          label="Used as"
          options={uses}
          {...field("use")}
          value={form.values.use ?? "secondHome"}
        />
      )}
      <OwnHomeNotice {...fields} />
      <EventDayField label={form.acquisition === "bought" ? "Bought on" : "Inherited on"} {...fields} />
      <HomeNotice form={form} />
      <PurchaseFields {...fields} />
    </>
  );
}
