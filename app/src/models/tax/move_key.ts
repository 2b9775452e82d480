/** The key of a move by its day (2025-03-01): what was earned before it is kept under this key. */
export function moveKey(day: Temporal.PlainDate): string {
  return day.toString();
}
