import { type Job, jobsOf } from "../../worksheets/jobs.ts";
import { lastStatus } from "../last_status.ts";
import { ofYear } from "../of_year.ts";

/** All jobs, ended as the year's return sees it. `jobsIn` picks those of the year. */
export const jobs = ofYear(
  ["workplaces", "w2s", "payStubs", "taxYears"],
  ({ taxYears, ...records }, year): readonly Job[] =>
    jobsOf({ ...records, status: lastStatus(taxYears, year) ?? "single" }),
);
