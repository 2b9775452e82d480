import { PersonalHome, RentalProperty } from "../../../models/index.ts";
import { isAfter } from "../../days.ts";
import type { LivedPeriod } from "../../sales/home_exclusion.ts";
import type { TaxPerson } from "../tax_person.ts";

type Day = Temporal.PlainDate;
type Stage = PersonalHome | RentalProperty;

/** A house and what it was before, the latest first: each time as a home or as a rental is a record of its own. */
export function stagesOf(
  house: Stage,
  { homes, rentals }: Pick<TaxPerson, "homes" | "rentals">,
): readonly Stage[] {
  const stages: Stage[] = [house];
  for (let stage: Stage | undefined = house; stage; ) {
    const { id }: Stage = stage;
    const before: Stage | undefined =
      stage instanceof PersonalHome
        ? rentals.find((rental) => rental.id === (stage as PersonalHome).fromRentalId)
        : homes.find(({ toRentalId }) => toRentalId === id);
    stage = before && !stages.includes(before) ? before : undefined;
    if (stage) stages.push(stage);
  }
  return stages;
}

/** Whether the house of a rental was one at an earlier time, too. */
export const wasLetBefore = (rental: RentalProperty, person: Pick<TaxPerson, "homes" | "rentals">) =>
  stagesOf(rental, person).some((stage) => stage !== rental && stage instanceof RentalProperty);

/** The first day of a stage, as far as it is known. */
export const startOf = (stage: Stage): Day | undefined =>
  stage instanceof PersonalHome ? (stage.from ?? stage.purchasedOn) : stage.placedInService;

/**
 * The times for which a home was the main one. It keeps only the last day of having moved in and of having moved out:
 * in at a later day than out, it was left for a while and has two.
 */
export function livedIn(home: PersonalHome, acquired: Day, lastDay: Day): readonly LivedPeriod[] {
  const { use, mainFrom, mainUntil, until = lastDay } = home;
  const start = startOf(home) ?? acquired;
  const untilNow = use === "main" ? until : undefined;
  if (mainFrom && mainUntil && isAfter(mainFrom, mainUntil)) {
    const back = untilNow ? [{ from: mainFrom, to: untilNow }] : [];
    return [{ from: start, to: mainUntil }, ...back];
  }
  const to = mainUntil ?? untilNow;
  return to ? [{ from: mainFrom ?? start, to }] : [];
}
