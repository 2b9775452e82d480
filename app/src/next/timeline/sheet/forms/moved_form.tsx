import { OrvChoiceButtons, OrvChoiceField, OrvFieldRow, OrvTextField, optionsOf } from "orv_ui";
import { Tenure } from "../../../../models/index.ts";
import { StateField } from "../../../../widgets/address/state_field.tsx";
import type { HomeMode } from "../event_values.ts";
import { EventDayField } from "../fields/event_day_field.tsx";
import { HomeFields } from "../fields/home_fields.tsx";
import { PurchaseFields } from "../fields/purchase_fields.tsx";
import type { EventFields } from "../use_event_fields.ts";

const homeModes: { value: HomeMode; label: string }[] = [
  { value: "bought", label: "A home I just bought" },
  { value: "inherited", label: "A home I just inherited" },
  { value: "owned", label: "A home I already owned" },
];

const newHomeModes = homeModes.filter(({ value }) => value !== "owned");

export function MovedForm(fields: EventFields) {
  const { form, field } = fields;
  const { tenure, homeMode } = form.values;
  const hasHomes = form.homes.length > 0 || homeMode === "owned";
  return (
    <>
      <OrvChoiceButtons
        label="The new home is"
        hideLabel
        look="segments"
        options={optionsOf(Tenure)}
        {...field("tenure")}
      />
      {tenure === "rented" ? (
        <OrvFieldRow columns="2fr 3fr">
          <StateField isShort required {...field("state")} />
          {form.asksCity && (
            <OrvTextField
              label="City or county"
              note="This state lets localities tax income too."
              capitals="words"
              required
              {...field("city")}
            />
          )}
        </OrvFieldRow>
      ) : (
        <OrvChoiceField
          label="Home"
          options={hasHomes ? homeModes : newHomeModes}
          required
          {...field("homeMode")}
        />
      )}
      {form.ownsHomeAlready && (
        <OrvChoiceField
          label="Which home"
          required
          options={form.homes}
          value={form.ownedHome}
          onChange={field("ownedHome").onChange}
        />
      )}
      {form.recordsHome && <HomeFields {...fields} />}
      <EventDayField label="Moved on" {...fields} />
      {form.recordsHome && <PurchaseFields {...fields} />}
    </>
  );
}
