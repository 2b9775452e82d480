import type { DataModel } from "orv_db";
import { oncePerRecord } from "platform";
import {
  EarlierOwners,
  type Figures,
  sharePercent,
  type Taxpayer,
  totalOfShares,
  unclaimedPercent,
} from "../../models/index.ts";

/*
 * A home or rental can belong to several people. It stores the household's percent as `ownershipPercent`
 * and each taxpayer's under `shares`; whoever looks at it sees their own percent as `ownershipPercent`.
 */

interface Owners {
  readonly ownershipPercent?: number;
  readonly shares?: Figures;
}

export interface SharedProperty extends DataModel, Owners {
  readonly earlierOwners?: readonly EarlierOwners[];
}

const shareOf = (property: Owners, taxpayerId: string) =>
  sharePercent(property.ownershipPercent, property.shares, taxpayerId);

const storedPercent = (percent: number) => (percent === 100 ? null : percent);

/**
 * Whether a person (none is the household) sees the property. What no taxpayer has any part of is shown to
 * the household even when it has none either, so that nothing is ever out of everybody's sight.
 */
export function isVisibleTo(taxpayerId: string | undefined, taxpayers: readonly Taxpayer[]) {
  return (property: SharedProperty): boolean => {
    const owners = [property, ...(property.earlierOwners ?? [])];
    if (taxpayerId !== undefined) return owners.some((it) => shareOf(it, taxpayerId) > 0);
    return property.ownershipPercent !== 0 || taxpayers.every(({ id }) => shareOf(property, id) <= 0);
  };
}

/** How a person (none is the household) sees each property; the same one always as the same object. */
export function seenBy(taxpayerId: string | undefined) {
  const seen = oncePerRecord((property: SharedProperty) =>
    taxpayerId === undefined
      ? property
      : property.copyWithJson({
          ownershipPercent: storedPercent(shareOf(property, taxpayerId)),
          earlierOwners: property.earlierOwners?.map((owners) => ({
            ...owners.toJson(),
            ownershipPercent: shareOf(owners, taxpayerId),
          })),
        }),
  );
  return <P extends SharedProperty>(property: P) => seen(property) as P;
}

/**
 * The property with the percent that nobody is said to own, unless there is none or the taxpayer has said that it isn't
 * theirs.
 */
export function unclaimedBy<P extends SharedProperty>(
  taxpayerId: string | undefined,
  property: P,
): readonly P[] {
  const { ownershipPercent, shares } = property;
  const left = unclaimedPercent(ownershipPercent, shares);
  const isAsked = taxpayerId !== undefined && shares?.[taxpayerId] === undefined && left > 0;
  return isAsked ? [property.copyWithJson({ ownershipPercent: left })] : [];
}

/**
 * What to store when a taxpayer has edited a property as they see it. Only the household's percent gives way
 * to theirs; what a taxpayer adds is theirs alone.
 */
export function storedAfterEditBy<P extends SharedProperty>(
  taxpayerId: string,
  edited: P,
  stored: P | undefined,
): P {
  const shares = { ...stored?.shares, [taxpayerId]: edited.ownershipPercent ?? 100 };
  const household = stored ? (stored.ownershipPercent ?? 100) : 0;
  const left = Math.max(0, 100 - totalOfShares(shares));
  return edited.copyWithJson({
    shares,
    ownershipPercent: storedPercent(Math.min(household, left)),
    earlierOwners: stored?.toJson().earlierOwners ?? null,
  });
}

/** The property with a note of who owned it before a day. What was noted for later days gives way. */
export function ownedAnewSince<P extends SharedProperty>(
  since: Temporal.PlainDate,
  before: SharedProperty,
  property: P,
): P {
  const until = since.subtract({ days: 1 });
  const noted = before.earlierOwners ?? [];
  const earlier = noted.filter((owners) => Temporal.PlainDate.compare(owners.until, until) < 0);
  const { ownershipPercent, shares } = noted[earlier.length] ?? before;
  const owners = new EarlierOwners({ until, ownershipPercent, shares });
  return property.copyWithJson({ earlierOwners: [...earlier, owners].map((it) => it.toJson()) });
}

/** The property with the owners of another record of it. */
export function ownedLike<P extends SharedProperty>(
  { ownershipPercent, shares }: SharedProperty,
  property: P,
): P {
  return property.copyWithJson({ ownershipPercent: ownershipPercent ?? null, shares: shares ?? null });
}
