import { type EventKind, LifeEvent } from "../../../models/index.ts";

type Values = ConstructorParameters<typeof LifeEvent>[0];

/** An event of a day, known by its kind and day unless `values` give it an id: "moved 2020-05-01". */
export const lifeEvent = (kind: EventKind, day: string, values: Partial<Values> = {}): LifeEvent =>
  new LifeEvent({
    id: `${kind} ${day}`,
    kind,
    date: Temporal.PlainDate.from(day),
    addedAt: Temporal.PlainDateTime.from("2026-01-01T09:00"),
    ...values,
  });
