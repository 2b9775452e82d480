import Button from "@mui/material/Button";
import { OrvSuggestField, OrvTextField, useMarkChanged } from "orv_ui";
import { useListened } from "platform/react";
import { useCallback, useMemo } from "react";
import { CardCatalog } from "../../../../catalog/index.ts";
import { catalogLinkFor } from "../../../bank/links/link_status.ts";
import { externalIdOf } from "../connection_choice.ts";
import type { EventFields } from "../use_event_fields.ts";
import styles from "./card_fields.module.css";
import { InstitutionField } from "./institution_field.tsx";
import { LinkLine } from "./link_line.tsx";

/** A credit card, which the catalog may know. */
export function CardFields({ form, set, field }: EventFields) {
  const { account } = form;
  const { catalogId, connection } = form.values;
  const entries = useListened(CardCatalog.instance, ({ entries }) => entries);
  const titles = useMemo(() => entries.map(({ displayTitle }) => displayTitle), [entries]);
  const markChanged = useMarkChanged();
  const isLinked = catalogId !== undefined;

  const take = useCallback(
    (title: string) => {
      const entry = entries.find(({ displayTitle }) => displayTitle === title);
      if (entry) set({ card: entry.name, institution: entry.bank, catalogId: entry.id, unlinked: false });
    },
    [entries, set],
  );
  const unlink = () => {
    markChanged();
    set({ catalogId: undefined, unlinked: true });
  };
  return (
    <>
      <OrvSuggestField
        label="Card"
        hint="Sapphire Reserve"
        suggestions={titles}
        onSelected={take}
        disabled={isLinked}
        required
        {...field("card")}
        value={account.card}
      />
      <InstitutionField
        label="Issuer"
        hint="Chase"
        accountId={externalIdOf(connection)}
        disabled={isLinked}
        {...field("institution")}
        value={account.institution}
      />
      <div className={styles.link}>
        <LinkLine status={catalogLinkFor(account.matchedCatalogId)} />
        {isLinked && <Button onClick={unlink}>Unlink</Button>}
      </div>
      <OrvTextField
        label="Name (optional)"
        hint={account.card.trim() || "Shown in place of the card"}
        capitals="words"
        {...field("name")}
        value={account.name}
      />
    </>
  );
}
