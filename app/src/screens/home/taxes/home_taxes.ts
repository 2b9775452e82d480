import { openQuestions, shownPerson } from "../../../tax/person/index.ts";

export { TaxTile } from "./tax_tile.tsx";
export { WhoseQuestions } from "./whose_questions.tsx";

/** What there is to ask by now; the same list until something that it rests on changes. */
export const taxQuestionsNow = () => openQuestions(shownPerson());
