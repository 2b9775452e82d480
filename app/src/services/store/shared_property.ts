import type { DataModel } from "orv_db";
import { oncePerRecord } from "platform";
import {
  isSameFor,
  type Ownership,
  ownedSince,
  ownedUntil,
  ownPercent,
  type ShareChange,
  sharePercent,
  type Taxpayer,
  unclaimedPercent,
  withPercent,
} from "../../models/index.ts";

/** A home or rental can belong to several people. Whoever looks at it sees their own percent as `ownershipPercent`. */
export interface SharedProperty extends DataModel, Ownership {
  readonly id: string;
}

const storedPercent = (percent: number) => (percent === 100 ? null : percent);

/**
 * Whether a person (none is the household) sees the property, which they do while they own a part of it or ever have.
 * What no taxpayer has any part of is shown to the household even when it has none either, so that nothing is ever out of
 * everybody's sight.
 */
export function isVisibleTo(taxpayerId: string | undefined, taxpayers: readonly Taxpayer[]) {
  return (property: SharedProperty): boolean => {
    const owners = [property, ...(property.earlierOwners ?? [])];
    if (owners.some((it) => sharePercent(it, taxpayerId) > 0)) return true;
    return taxpayerId === undefined && taxpayers.every(({ id }) => sharePercent(property, id) === 0);
  };
}

/** How a person (none is the household) sees each property; the same one always as the same object. */
export function seenBy(taxpayerId: string | undefined) {
  const seen = oncePerRecord((property: SharedProperty) => {
    const times = [property, ...(property.earlierOwners ?? [])];
    if (times.every((it) => ownPercent(it) === sharePercent(it, taxpayerId))) return property;
    return property.copyWithJson({
      ownershipPercent: storedPercent(sharePercent(property, taxpayerId)),
      earlierOwners:
        property.earlierOwners?.map((owners) => ({
          ...owners.toJson(),
          ownershipPercent: sharePercent(owners, taxpayerId),
        })) ?? null,
    });
  });
  return <P extends SharedProperty>(property: P) => seen(property) as P;
}

/**
 * The property with the percent that nobody is said to own, unless there is none or the taxpayer has said that it isn't
 * theirs. The household is asked on a joint return.
 */
export function unclaimedBy<P extends SharedProperty>(
  taxpayerId: string | undefined,
  property: P,
): readonly P[] {
  const left = unclaimedPercent(property);
  const isAsked =
    taxpayerId === undefined
      ? sharePercent(property, undefined) > 0
      : property.shares?.[taxpayerId] === undefined;
  return isAsked && left > 0 ? [property.copyWithJson({ ownershipPercent: left })] : [];
}

/** The property with who owns it, and did before. */
export const ownedBy = <P extends SharedProperty>(
  { ownershipPercent = 100, shares, earlierOwners }: Ownership,
  property: P,
): P =>
  property.copyWithJson({
    ownershipPercent: storedPercent(ownershipPercent),
    shares: shares ?? null,
    earlierOwners: earlierOwners?.map((owners) => owners.toJson()) ?? null,
  });

/** A new property as somebody has entered it: what a taxpayer adds is theirs alone. */
export const ownedByMaker = <P extends SharedProperty>(taxpayerId: string | undefined, made: P): P =>
  taxpayerId === undefined
    ? made
    : ownedBy({ ownershipPercent: 0, shares: { [taxpayerId]: ownPercent(made) } }, made);

/**
 * What a person has changed about who owns a house, as they see it; undefined if nothing. A share that is as it was
 * `shown` says nothing new, but for the day since when it is so, and for what was paid.
 */
export function changeOfOwners(
  taxpayerId: string | undefined,
  edited: SharedProperty,
  shown: SharedProperty,
  change: ShareChange = {},
): ((house: Ownership) => Ownership) | undefined {
  const percent = ownPercent(edited);
  if (percent !== ownPercent(shown)) return (house) => withPercent(house, taxpayerId, percent, change);
  const { since, paid } = change;
  if (!since) return undefined;
  return (house) =>
    sharePercent(house, taxpayerId) === percent
      ? ownedSince(house, since, paid)
      : withPercent(house, taxpayerId, percent, change);
}

/** What the records of a house say alike of its purchase. */
const purchase = ["purchasePrice", "landValue", "purchasedOn"];

/** What a correction of a house's purchase makes of its other times, given the record as it is, was shown and is edited. */
export function correctionOfPurchase(now: SharedProperty, shown: SharedProperty, edited: SharedProperty) {
  const [is, was, will] = [now.toJson(), shown.toJson(), edited.toJson()];
  const corrected = purchase.filter((fact) => will[fact] !== was[fact]);
  return <P extends SharedProperty>(time: P): P => {
    const said = time.toJson();
    const follows = corrected.filter((fact) => fact in said && said[fact] === is[fact]);
    return time.copyWithJson(Object.fromEntries(follows.map((fact) => [fact, will[fact]])));
  };
}

/** Whether everybody owned as much of one as of the other on a day; without a day, whether they do now. */
export const isOwnedAlike = (one: Ownership, other: Ownership, day: Temporal.PlainDate | undefined) =>
  isSameFor(ownedUntil(one, day), ownedUntil(other, day));
