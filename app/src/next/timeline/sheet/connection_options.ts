import type { LifeEvent } from "../../../models/index.ts";
import type { FeedAccount } from "../../bank/feed/feed_account.ts";
import type { Timeline } from "../life/timeline.ts";
import { type ConnectionChoice, externalIdOf, feedConnection } from "./connection_choice.ts";

interface ConnectionOption {
  readonly value: ConnectionChoice;
  readonly label: string;
  readonly account?: FeedAccount;
}

interface Question {
  readonly value: ConnectionChoice;
  /** The choice of the sheet's other such field. */
  readonly alsoTaken: ConnectionChoice;
  /** Without the event that is edited, whose own account stays on offer. */
  readonly life: Timeline;
  readonly edited?: LifeEvent | undefined;
  readonly feed: {
    readonly accounts: readonly FeedAccount[];
    /** Begins with the institution. */
    readonly labelOf: (account: FeedAccount) => string;
  };
}

/** Where an account's data can come from. An account of the bank feed is offered once: two would count it twice. */
export function connectionOptions({ value, alsoTaken, life, edited, feed }: Question): ConnectionOption[] {
  const taken = new Set([...life.fed, ...(edited?.formerIds ?? []), externalIdOf(alsoTaken)]);
  const chosen = externalIdOf(value);
  const options: ConnectionOption[] = [
    { value: "", label: "Not connected yet" },
    { value: "manual", label: "Kept by hand" },
    ...feed.accounts
      .filter(({ id }) => id === chosen || !taken.has(id))
      .map((account) => ({
        value: feedConnection(account.id),
        label: nameOf(feed.labelOf(account), account),
        account,
      })),
  ];
  // The feed may no longer hold what was chosen; an edit must not lose it.
  const isGone = chosen !== undefined && !feed.accounts.some(({ id }) => id === chosen);
  return isGone ? [...options, { value, label: "SimpleFIN account" }] : options;
}

/** The institution stands beside it. */
const nameOf = (label: string, { org }: FeedAccount) =>
  label.startsWith(`${org} · `) ? label.slice(org.length + 3) : label;
