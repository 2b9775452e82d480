import { memoLast } from "platform";
import type { PayStub, TaxYear, W2, Workplace } from "../../../models/index.ts";
import { type Job, jobsOf } from "../../worksheets/jobs.ts";
import { lastAnswer } from "../last_answer.ts";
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
  ) => {
    // Who files jointly by now says nothing of the years in which older jobs followed one another.
    const answered = (year: number) =>
      lastAnswer({ taxYears }, year, ({ filingStatus }) => filingStatus !== undefined);
    return jobsOf({ workplaces, w2s, payStubs, statusIn: (year) => answered(year)?.filingStatus });
  },
);
