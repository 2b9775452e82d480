import { memoLast } from "platform";
import { type EventKind, Formats, HoldingKind, type LifeEvent } from "../../../models/index.ts";
import type { Timeline } from "../life/timeline.ts";

// What the sheet offers of a life. Each list stays the same while others of the fields change, so that a letter doesn't
// draw it anew.

/** An event that began something, by its id. */
export interface Choice {
  readonly value: string;
  readonly label: string;
}

export const homesOn = memoLast((life: Timeline, day: Temporal.PlainDate, about: string | undefined) =>
  life.properties
    .filter(({ acquired, held }) => held.contains(day) || acquired.id === about)
    .map(({ acquired, short }) => ({ value: acquired.id, label: short })),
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
