import { useListened } from "platform/react";
import { PropertyRecords } from "../../../../catalog/index.ts";
import { AddressFields } from "../../../../widgets/address/address_fields.tsx";
import { SaleSuggestion } from "../../../../widgets/address/sale_suggestion.tsx";
import { propertyLink } from "../../../bank/links/link_status.ts";
import type { EventFields } from "../use_event_fields.ts";
import { LinkLine } from "./link_line.tsx";

/** Where a home is that was bought or inherited, and what the county knows of its purchase. */
export function HomeFields({ form, set, field }: EventFields) {
  const { settled } = form.values.address;
  useListened(PropertyRecords.instance, ({ version }) => version); // the link tells how its look-up is getting on
  const record = propertyLink(settled);
  return (
    <>
      <AddressFields {...field("address")} />
      <LinkLine status={record} />
      {form.acquisition === "bought" && settled && record.link === "connected" && (
        <SaleSuggestion
          address={settled}
          near={form.values.date}
          onUse={({ date, price, land, landNote }) =>
            set({ date, price, landNote, ...(land !== undefined && { land }) })
          }
        />
      )}
    </>
  );
}
