import type { Taxpayer } from "../../../models/index.ts";
import type { MonarchService } from "../../../monarch/index.ts";

/**
 * What the choice of owners under Finances leaves of the household's return; undefined while it takes nothing away.
 * Those who file their own aren't on it in any case.
 */
export function narrowedTo(
  { ownerFilter, ownerChoices }: Pick<MonarchService, "ownerFilter" | "ownerChoices">,
  taxpayers: readonly Taxpayer[],
): string | undefined {
  const others = new Set(taxpayers.flatMap(({ owners }) => owners));
  const household = [...ownerChoices].filter(([id]) => !others.has(id));
  const counted = household.filter(([id]) => ownerFilter.has(id)).map(([, name]) => name);
  const isNarrowed = [...ownerFilter].some((id) => ownerChoices.has(id));
  if (!isNarrowed || counted.length === household.length) return undefined;
  if (counted.length === 0) return "Nothing that Monarch knows of you is counted";
  return `Only what belongs to ${new Intl.ListFormat("en-GB").format(counted)} is counted`;
}
