import type { TaxQuestion } from "../questions/tax_question.ts";
import { taxQuestions } from "../questions/tax_questions.ts";
import { jobs } from "./income/jobs.ts";
import { ofYear } from "./of_year.ts";
import type { TaxPerson } from "./tax_person.ts";

const asked = ofYear(
  [
    "addresses",
    "categories",
    "payStubs",
    "rentals",
    "taxMarks",
    "taxYears",
    "today",
    "transactions",
    "w2s",
    "workplaces",
  ],
  (from, year): readonly TaxQuestion[] =>
    taxQuestions({ ...from, marks: from.taxMarks, stubs: from.payStubs, jobs: jobs(from, year) }),
);

/** What the bank data suggests by now and the records of a person don't tell. */
export const openQuestions = (person: TaxPerson): readonly TaxQuestion[] => asked(person, person.today.year);
