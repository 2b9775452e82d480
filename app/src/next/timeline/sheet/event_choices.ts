import { memoLast } from "platform";
import { type EventKind, Formats, HoldingKind, type LifeEvent } from "../../../models/index.ts";
import { dayOrder } from "../life/day_order.ts";
import type { Property } from "../life/property.ts";
import type { Timeline } from "../life/timeline.ts";

// What the sheet offers of a life. Each list stays the same while others of the fields change, so that a letter doesn't
// draw it anew.

/** An event that began something, by its id. */
export interface Choice {
  readonly value: string;
  readonly label: string;
}

/** `about` is the home that an edited event is about: it is always on offer. */
const homesWhere = (life: Timeline, about: string | undefined, isOffered: (home: Property) => boolean) =>
  life.properties
    .filter((home) => isOffered(home) || home.acquired.id === about)
    .map(({ acquired, short }) => ({ value: acquired.id, label: short }));

export const homesOn = memoLast((life: Timeline, day: Temporal.PlainDate, about: string | undefined) =>
  homesWhere(life, about, ({ held }) => held.contains(day)),
);

/** Also those that come later: a day before that is refused with the reason. */
export const homesUnsoldOn = memoLast((life: Timeline, day: Temporal.PlainDate, about: string | undefined) =>
  homesWhere(life, about, ({ held: { end } }) => !end || dayOrder(day) < dayOrder(end)),
);

export const homesUnsold = memoLast((life: Timeline, about: string | undefined) =>
  homesWhere(life, about, ({ relinquished }) => !relinquished),
);

export const loansIn = memoLast((life: Timeline, chosen: string | undefined) =>
  life.holdings
    .filter(({ opened, closed }) => opened.holding === "loan" && (!closed || opened.id === chosen))
    .map(({ opened, name }) => ({
      value: opened.id,
      label: [name, opened.institution].filter(Boolean).join(" · "),
    })),
);

export const unendedIn = memoLast((life: Timeline, kind: EventKind): readonly Choice[] => {
  switch (kind) {
    case "stoppedJob":
      return life.jobs.flatMap((job) => (job.stopped ? [] : { value: job.started.id, label: job.name }));
    case "closedAccount":
      return life.holdings.flatMap(({ opened, closed, name }) =>
        closed ? [] : { value: opened.id, label: `${name} · ${kindLabel(opened)}` },
      );
    case "marriageEnded":
      return life.marriages.flatMap(({ married, ended }) =>
        ended ? [] : { value: married.id, label: `Married ${Formats.day(married.date)}` },
      );
    default:
      return [];
  }
});

const kindLabel = ({ holding }: LifeEvent) => HoldingKind[holding ?? "creditCard"].label;

/** What was chosen, unless it is no longer on offer. */
export const among = (choices: readonly Choice[], chosen: string | undefined): string | undefined =>
  choices.find(({ value }) => value === chosen)?.value;

/** What was chosen where something has to be: the only one there is needs no tap. */
export const chosenOf = (choices: readonly Choice[], chosen: string | undefined): string | undefined =>
  among(choices, chosen ?? (choices.length === 1 ? choices[0]!.value : undefined));
