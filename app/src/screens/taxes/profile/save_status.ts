import { FilingStatus } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import type { Step } from "../../../services/store/step.ts";
import { jobsEndedUnsaid, statusIn, type TaxPerson } from "../../../tax/person/index.ts";

/** What a person can answer: a surviving spouse is kept as a head of household with some of a couple's figures. */
export const statusChoices = {
  ...FilingStatus,
  survivingSpouse: { label: "Widowed, with a child at home" },
} as const;
export type StatusChoice = keyof typeof statusChoices;

/**
 * Answers how somebody files. Of a couple, a new job ends none of the other's; but whoever had filed alone until now
 * has married, and it is written down when the jobs ended that had by then.
 */
export function saveStatus(person: TaxPerson, year: number, choice: StatusChoice): Promise<Step> {
  const filingStatus = choice === "survivingSpouse" ? "head" : choice;
  const survivingSpouse = choice === "survivingSpouse" || undefined;
  const { taxYears } = person;
  const before = statusIn(taxYears, year);
  const hasMarried = filingStatus === "joint" && before !== undefined && before !== "joint";
  return CorvaneStore.instance.together((store) => [
    store.editTaxYear(year, (it) => it.copyWith({ filingStatus, survivingSpouse })),
    ...(hasMarried ? jobsEndedUnsaid(person) : []).map(({ until, workplace }) =>
      store.editWorkplace(workplace.id, (it) => it.copyWith({ until: it.until ?? until })),
    ),
  ]);
}
