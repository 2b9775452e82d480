import { memoLast } from "platform";
import type { PayStub, TaxYear, W2, Workplace } from "../../../models/index.ts";
import { type Job, jobsOf } from "../../worksheets/jobs.ts";
import { statusIn } from "../filing_answers.ts";
import type { TaxPerson } from "../tax_person.ts";

/** All jobs of all years. `jobsIn` picks those of one. */
export const jobs = ({ taxYears, workplaces, w2s, payStubs }: TaxPerson): readonly Job[] =>
  jobsFrom(taxYears, workplaces, w2s, payStubs);

const jobsFrom = memoLast(
  (
    taxYears: ReadonlyMap<number, TaxYear>,
    workplaces: readonly Workplace[],
    w2s: readonly W2[],
    payStubs: readonly PayStub[],
  ) => jobsOf({ workplaces, w2s, payStubs, statusIn: (year) => statusIn(taxYears, year) }),
);
