import { OrvChoiceField, OrvTextField, optionsOf } from "orv_ui";
import { oncePerKey } from "platform";
import { useCallback } from "react";
import { AccountType, accountTypesOf, HoldingKind } from "../../../../models/index.ts";
import type { FeedAccount } from "../../../bank/feed/feed_account.ts";
import { inferAccountType } from "../../../bank/feed/infer_account_type.ts";
import { externalIdOf } from "../connection_choice.ts";
import { CardFields } from "../fields/card_fields.tsx";
import { ConnectionField } from "../fields/connection_field.tsx";
import { EventDayField } from "../fields/event_day_field.tsx";
import { InstitutionField } from "../fields/institution_field.tsx";
import type { EventFields } from "../use_event_fields.ts";

const kinds = optionsOf(HoldingKind);

const typesOf = oncePerKey((kind: HoldingKind) => [
  { value: undefined, label: "Not set" },
  ...optionsOf(AccountType, accountTypesOf(kind)),
]);

export function OpenedAccountForm(fields: EventFields) {
  const { form, set, field } = fields;
  const { holding, type, connection, loanConnection } = form.values;
  const isCard = holding === "creditCard";
  const chooseKind = useCallback(
    (kind: HoldingKind) =>
      set({ holding: kind, type: type && accountTypesOf(kind).includes(type) ? type : undefined }),
    [type, set],
  );
  return (
    <>
      <OrvChoiceField label="Kind" options={kinds} value={holding} onChange={chooseKind} />
      {!isCard && <OrvChoiceField label="Type" options={typesOf(holding)} {...field("type")} />}
      <ConnectionField
        form={form}
        {...field("connection")}
        alsoTaken={loanConnection}
        onAccount={(account) => set(takenFrom(account, fields))}
      />
      {isCard ? (
        <CardFields {...fields} />
      ) : (
        <>
          <OrvTextField label="Name" hint="Fidelity 401(k)" capitals="words" {...field("name")} />
          <InstitutionField hint="Fidelity" accountId={externalIdOf(connection)} {...field("institution")} />
        </>
      )}
      <EventDayField label="Opened on" {...fields} />
    </>
  );
}

/** What an account of the bank feed says of itself; what the user has named keeps its name. */
function takenFrom({ name, org }: FeedAccount, { form: { values } }: EventFields) {
  const named = values.holding === "creditCard" ? "card" : "name";
  return {
    type: values.type ?? inferAccountType(name, values.holding),
    ...(values.catalogId === undefined && {
      [named]: values[named].trim() ? values[named] : name,
      institution: org,
    }),
  };
}
