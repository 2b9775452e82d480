import type { QuestionSources } from "./question_sources.ts";

/** The ids of the categories whose name fits: far fewer names to look at than transactions. */
export function categoriesNamed(
  pattern: RegExp,
  categories: QuestionSources["categories"],
): ReadonlySet<string | undefined> {
  const fitting = [...categories.values()].filter(({ name }) => pattern.test(name));
  return new Set(fitting.map(({ id }) => id));
}
