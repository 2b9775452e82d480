import type { TaxQuestion } from "../questions/tax_question.ts";
import { taxQuestions } from "../questions/tax_questions.ts";
import { jobs } from "./income/jobs.ts";
import { ofYear } from "./of_year.ts";
import type { TaxPerson } from "./tax_person.ts";

const asked = ofYear((from): readonly TaxQuestion[] =>
  taxQuestions({
    addresses: from.addresses,
    categories: from.categories,
    marks: from.taxMarks,
    rentals: from.rentals,
    transactions: from.transactions,
    jobs: jobs(from),
    payStubs: from.payStubs,
    w2s: from.w2s,
    today: from.today,
  }),
);

/** What the bank data suggests by now and the records of a person don't tell. */
export const openQuestions = (person: TaxPerson): readonly TaxQuestion[] => asked(person, person.today.year);
