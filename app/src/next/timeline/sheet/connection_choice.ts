import type { LifeEvent } from "../../../models/index.ts";

/** Where an account's data comes from: "" is not connected yet, "manual" kept by hand, "sf:12" an account of the bank feed. */
export type ConnectionChoice = string;

const feed = "sf:";

export function connectionOf({
  source,
  externalId,
}: Pick<LifeEvent, "source" | "externalId">): ConnectionChoice {
  if (source === "manual") return source;
  return source === "simplefin" && externalId ? feedConnection(externalId) : "";
}

export const feedConnection = (accountId: string): ConnectionChoice => `${feed}${accountId}`;

/** The account of the bank feed. */
export const externalIdOf = (connection: ConnectionChoice): string | undefined =>
  connection.startsWith(feed) ? connection.slice(feed.length) : undefined;

/** How an event stores it. */
export const storedConnection = (connection: ConnectionChoice) => ({
  source: externalIdOf(connection) === undefined ? connection || undefined : "simplefin",
  externalId: externalIdOf(connection),
});
