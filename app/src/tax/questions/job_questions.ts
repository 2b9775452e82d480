import { moveKey } from "../../models/index.ts";
import { isAfter } from "../days.ts";
import { paystubsMissing } from "../worksheets/paystubs_missing.ts";
import { splitsIn } from "../worksheets/residency.ts";
import type { QuestionSources } from "./question_sources.ts";
import type { PaystubQuestion, WithholdingQuestion } from "./tax_question.ts";

/** For each time of living in one state and working in another that isn't over. */
export function withholdingQuestions({
  addresses,
  jobs,
  today,
}: QuestionSources): readonly WithholdingQuestion[] {
  const { year } = today;
  return splitsIn(year, addresses, jobs)
    .filter(({ to }) => !isAfter(today, to))
    .map((split) => ({
      kind: "withholding",
      key: `tax:withholding:${split.live}:${split.work}:${year}`,
      split,
      year,
    }));
}

/** For each job that runs across a move of last year or of this one. */
export function paystubQuestions(sources: QuestionSources): readonly PaystubQuestion[] {
  const { today } = sources;
  return [today.year - 1, today.year]
    .flatMap((year) => paystubsMissing({ ...sources, year }))
    .filter(({ move }) => !isAfter(move, today))
    .map((missing) => ({
      kind: "paystub",
      // Kept where it was answered: it stays as it is, however employers are compared.
      key: `tax:paystub:${missing.employer.trim().toLowerCase()}:${moveKey(missing.move)}`,
      ...missing,
    }));
}
