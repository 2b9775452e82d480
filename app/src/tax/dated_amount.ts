/** Money that came or went on a day, which is written like 2026-03-05. */
export interface DatedAmount {
  readonly amount: number;
  readonly date: string;
}
