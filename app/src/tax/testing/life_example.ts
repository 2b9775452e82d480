import { PayStub, TaxAddress, Workplace } from "../../models/index.ts";
import { jobsOf } from "../worksheets/jobs.ts";

const addedAt = Temporal.PlainDateTime.from("2024-01-01");
export const day = (text: string) => Temporal.PlainDate.from(text);

/** A home in a state from a day on. */
export const livedIn = (state: string, from: string) =>
  new TaxAddress({ id: from, state, from: day(from), addedAt });

export const workedFor = (employer: string, state: string, from: string, until?: string) =>
  new Workplace({
    id: `${employer}-${from}`,
    employer,
    state,
    from: day(from),
    until: until === undefined ? undefined : day(until),
    addedAt,
  });

/** The jobs of a person whom no W-2 or paystub tells more of. */
export const alone = (workplaces: readonly Workplace[]) =>
  jobsOf({ workplaces, w2s: [], payStubs: [], statusIn: () => "single" });

/** A paystub with what has been earned of the year. */
export const paystub = (employer: string, payDate: string, taxableWages: number) =>
  new PayStub({
    id: `${employer}-${payDate}`,
    employer,
    payDate: day(payDate),
    taxableWages,
    federalWithheld: 0,
    addedAt,
  });
