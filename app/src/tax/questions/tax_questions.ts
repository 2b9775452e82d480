import { paystubQuestions, withholdingQuestions } from "./job_questions.ts";
import { moveQuestions } from "./move_questions.ts";
import type { QuestionSources } from "./question_sources.ts";
import { businessLinkQuestions, improvementQuestions, rentalExpenseQuestions } from "./rental_questions.ts";
import type { ProfileQuestion, TaxQuestion } from "./tax_question.ts";

/** What the bank data suggests and the tax records don't tell, in the order in which it is asked. */
export function taxQuestions(sources: QuestionSources): readonly TaxQuestion[] {
  const { addresses, rentals, jobs, today } = sources;
  const lastYear = `${today.year - 1}-01-01`;
  const transactions = sources.transactions.filter(
    ({ date, hidden, pending }) => date >= lastYear && !hidden && !pending,
  );
  const isNew = addresses.length === 0;
  return [
    ...(isNew && rentals.length + jobs.length > 0 ? [whereHaveYouLived] : []),
    ...(isNew ? [] : moveQuestions(transactions, sources)),
    ...withholdingQuestions(sources),
    ...paystubQuestions(sources),
    ...improvementQuestions(transactions, sources),
    ...rentalExpenseQuestions(transactions, sources),
    ...businessLinkQuestions(transactions, sources),
  ];
}

const whereHaveYouLived: ProfileQuestion = { kind: "profile", key: "tax:profile" };
