import { OrvChoiceField, OrvTextField, optionsOf } from "orv_ui";
import { oncePerKey } from "platform";
import { AccountType, accountTypesOf, HoldingKind } from "../../../../models/index.ts";
import { externalIdOf } from "../connection_choice.ts";
import { CardFields } from "../fields/card_fields.tsx";
import { ConnectionField } from "../fields/connection_field.tsx";
import { EventDayField } from "../fields/event_day_field.tsx";
import { FirstDayNote } from "../fields/first_day_note.tsx";
import { InstitutionField } from "../fields/institution_field.tsx";
import type { EventFields } from "../use_event_fields.ts";

const kinds = optionsOf(HoldingKind);

const typesOf = oncePerKey((kind: HoldingKind) => [
  { value: null, label: "Not set" },
  ...optionsOf(AccountType, accountTypesOf(kind)),
]);

export function OpenedAccountForm(fields: EventFields) {
  const { form, field } = fields;
  const { connection, loanConnection } = form.values;
  const { holding, isCard, type, name, institution } = form.account;
  return (
    <>
      <OrvChoiceField label="Kind" options={kinds} {...field("holding")} value={holding} />
      {!isCard && (
        <OrvChoiceField label="Type" options={typesOf(holding)} {...field("type")} value={type ?? null} />
      )}
      <ConnectionField form={form} {...field("connection")} alsoTaken={loanConnection} />
      {isCard ? (
        <CardFields {...fields} />
      ) : (
        <>
          <OrvTextField
            label="Name"
            hint="Fidelity 401(k)"
            capitals="words"
            required
            {...field("name")}
            value={name}
          />
          <InstitutionField
            hint="Fidelity"
            accountId={externalIdOf(connection)}
            {...field("institution")}
            value={institution}
          />
        </>
      )}
      <EventDayField label="Opened on" {...fields} />
      <FirstDayNote {...fields} />
    </>
  );
}
