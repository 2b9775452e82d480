import type { Workplace } from "../../../models/index.ts";
import { isAfter } from "../../days.ts";
import { employerKey } from "../../worksheets/employer_key.ts";
import type { TaxPerson } from "../tax_person.ts";
import { jobs } from "./jobs.ts";

type Started = Pick<Workplace, "id" | "employer" | "from">;

/** The jobs with others that go on, as far as is known, when one begins: it may end them. */
export function jobsOpenAt(person: TaxPerson, { id, employer, from }: Started): readonly Workplace[] {
  const workplaces = person.workplaces.filter((it) => it.id !== id);
  return jobs({ ...person, workplaces })
    .filter(({ until, workplace }) => {
      const isOpen = !workplace.until && !(until && isAfter(from, until));
      return isOpen && isAfter(from, workplace.from) && !isSame(workplace.employer, employer);
    })
    .map(({ workplace }) => workplace);
}

/** The job with another that began next, and whether this one went on beside it. Nothing once its last day is known. */
export function jobAfter(
  person: TaxPerson,
  job: Workplace,
): { readonly next: Workplace; readonly goesOn: boolean } | undefined {
  const others = person.workplaces.filter(({ id }) => id !== job.id);
  const next = others.findLast((it) => isAfter(it.from, job.from) && !isSame(it.employer, job.employer));
  if (!next || job.until) return undefined;
  const present = jobs({ ...person, workplaces: [...others, job] }).find(
    ({ workplace }) => workplace === job,
  );
  return { next, goesOn: !present?.until || !isAfter(next.from, present.until) };
}

/** The jobs that are taken to have ended with the next one, though nobody has said so. */
export const jobsEndedByNext = (person: TaxPerson): readonly Workplace[] =>
  jobs(person)
    .filter(({ until, workplace }) => until && !workplace.until && workplace.goesOn === undefined)
    .map(({ workplace }) => workplace);

/** The jobs that may still go on, the newest first: without a last day, and of an employer's places the last one. */
export const jobsWithoutEnd = ({ workplaces }: TaxPerson): readonly Workplace[] =>
  workplaces.filter(
    (job, i) => !job.until && !workplaces.slice(0, i).some(({ employer }) => isSame(employer, job.employer)),
  );

const isSame = (one: string, other: string) => employerKey(one) === employerKey(other);
