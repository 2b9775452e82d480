import {
  type AccountType,
  accountTypesOf,
  type HoldingKind,
  type LifeEvent,
  value,
} from "../../../models/index.ts";
import type { FeedAccount } from "../../bank/feed/feed_account.ts";
import { inferAccountType, inferHoldingKind, namedHoldingKind } from "../../bank/feed/infer_account_type.ts";
import { externalIdOf } from "./connection_choice.ts";
import type { EventValues } from "./event_values.ts";

/** What is known outside of the timeline. */
export interface FormSources {
  /** An account of the bank feed. */
  readonly feedAccount: (id: string | undefined) => FeedAccount | undefined;
  /** What the bank feed has called an account until it got this id, from the former one on; nothing if that was another one. */
  readonly idsBefore: (id: string | undefined, formerId: string) => readonly string[];
  /** The id of a card in the catalog, by its issuer and name. */
  readonly findCard: (issuer: string, name: string) => string | undefined;
}

/**
 * An account as its fields show it. What the user has neither typed nor chosen is told by the account of the bank feed
 * that supplies it; so another choice of that replaces it. Without one it is as it was stored.
 */
export class AccountForm extends value<{
  values: EventValues;
  stored: LifeEvent | undefined;
  sources: FormSources;
}>() {
  get #fed(): FeedAccount | undefined {
    return this.sources.feedAccount(externalIdOf(this.values.connection));
  }

  /** What is stored comes before what is only guessed. */
  get holding(): HoldingKind {
    const { values, stored } = this;
    const fed = this.#fed;
    const told = fed && namedHoldingKind(fed.name);
    return (
      values.holding ?? told ?? stored?.holding ?? (fed && !stored ? inferHoldingKind(fed) : "creditCard")
    );
  }

  /** Whether all that is known of its beginning is the first day that the bank shows. */
  get isOpenedEarlier(): boolean {
    const { date, seenOn } = this.values;
    return date !== undefined && seenOn !== undefined && date.equals(seenOn);
  }

  /** With another id it may be the same account; else the first one was a mistake. */
  get formerIds(): readonly string[] | undefined {
    const { externalId, formerIds = [] } = this.stored ?? {};
    const now = externalIdOf(this.values.connection);
    const before =
      externalId === undefined || externalId === now ? [] : this.sources.idsBefore(now, externalId);
    const ids = [...formerIds, ...before].filter((id) => id !== now);
    return ids.length > 0 ? [...new Set(ids)] : undefined;
  }

  get isCard(): boolean {
    return this.holding === "creditCard";
  }

  /** A choice that goes with another kind of account counts as not made. */
  get type(): AccountType | undefined {
    const { type } = this.values;
    if (type === null) return undefined;
    const told = this.#fed && inferAccountType(this.#fed.name, this.holding);
    const known = [type, told, this.stored?.accountType];
    return known.find((one) => one && accountTypesOf(this.holding).includes(one)) ?? undefined;
  }

  /** The account's own name; a card can do without. */
  get name(): string {
    const told = this.isCard ? undefined : this.#fed?.name;
    return this.values.name ?? told ?? this.stored?.name ?? "";
  }

  get card(): string {
    return this.values.card ?? this.#fed?.name ?? this.stored?.cardName ?? "";
  }

  /** What the feed says of it counts, unless the card is one of the catalog. */
  get institution(): string {
    const { institution = "", catalogId } = this.values;
    return (catalogId === undefined && this.#fed?.org) || institution;
  }

  /** The product of the catalog that a credit card is. */
  get matchedCatalogId(): string | undefined {
    const { catalogId, unlinked } = this.values;
    return catalogId ?? (unlinked ? undefined : this.sources.findCard(this.institution, this.card));
  }
}
