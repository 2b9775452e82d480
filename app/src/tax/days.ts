type Day = Temporal.PlainDate;

export const isAfter = (one: Day, other: Day) => Temporal.PlainDate.compare(one, other) > 0;
export const latest = (one: Day, other: Day) => (isAfter(one, other) ? one : other);
export const earliest = (one: Day, other: Day) => (isAfter(one, other) ? other : one);

/** Whole days from one day to the other, both written like 2026-03-05; negative when the other is earlier. */
export const daysBetween = (from: string, to: string) => Temporal.PlainDate.from(from).until(to).days;
