import { type Job, jobsOf } from "../../worksheets/jobs.ts";
import { lastStatus } from "../last_status.ts";
import { ofYear } from "../of_year.ts";

/** All jobs, ended as the year's return sees it. `jobsIn` picks those of the year. */
export const jobs = ofYear(({ taxYears, workplaces, w2s, payStubs }, year): readonly Job[] =>
  jobsOf({ workplaces, w2s, payStubs, status: lastStatus(taxYears, year) ?? "single" }),
);
