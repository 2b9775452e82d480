import type { PayStub } from "../../../models/index.ts";

interface From {
  /** What is edited; none to add one. */
  readonly existing?: PayStub;
  readonly employer?: string;
  /** The day of the move before which the paystub was paid. */
  readonly before?: Temporal.PlainDate;
  /** The year that is looked at. */
  readonly year?: number;
}

/** Asks for the year-to-date column of one paystub. */
export async function editPayStub(_from: From = {}): Promise<void> {}
