/** What a loan's account held at the end of a day. */
export interface LoanBalance {
  /** "2026-03-05" */
  readonly date: string;
  /** What is owed may come with either sign. */
  readonly balance: number;
}

/** What was owed on a day, as the latest balance by then has it. */
export function balanceOn(history: readonly LoanBalance[], day: string): number | undefined {
  let latest: LoanBalance | undefined;
  for (const point of history) if (point.date <= day && (!latest || point.date > latest.date)) latest = point;
  return latest && Math.abs(latest.balance);
}
