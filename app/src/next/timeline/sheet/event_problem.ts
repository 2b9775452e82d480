import { Formats } from "../../../models/index.ts";
import type { EventForm } from "./event_form.ts";
import { newLoan } from "./event_values.ts";

/** The first thing that keeps the event from being saved. */
export function problemOf(form: EventForm): string | undefined {
  const { date } = form.values;
  if (!date) return "Pick the date";
  const start = form.subjectStart;
  if (start && Temporal.PlainDate.compare(date, start) < 0)
    return `That’s before it began (${Formats.day(start)})`;
  return problemOfKind(form);
}

function problemOfKind(form: EventForm): string | undefined {
  const { values, kind } = form;
  switch (kind) {
    case "moved":
      return (values.tenure === "rented" ? rentedProblem(form) : ownedProblem(form)) ?? loanProblem(form);
    case "acquired":
      return values.address.state ? loanProblem(form) : "Pick the state";
    case "startedJob":
      return nameProblem(form);
    case "openedAccount":
      if (values.holding !== "creditCard") return nameProblem(form);
      return values.card.trim() ? undefined : "Name the card";
    case "married":
      return undefined;
    default:
      return form.subject ? undefined : "Pick which";
  }
}

function rentedProblem({ values, asksCity }: EventForm): string | undefined {
  if (!values.state) return "Pick the state";
  return asksCity && !values.city.trim() ? "Name the city or county" : undefined;
}

function ownedProblem({ values, ownedHome }: EventForm): string | undefined {
  if (!values.homeMode) return "Pick the home";
  if (values.homeMode === "owned") return ownedHome ? undefined : "Pick which home";
  return values.address.state ? undefined : "Pick the home’s state";
}

/** Also while its field is hidden. */
const loanProblem = ({ values }: EventForm) =>
  values.loan === newLoan && !values.loanName.trim() ? "Name the mortgage" : undefined;

const nameProblem = ({ values }: EventForm) => (values.name.trim() ? undefined : "Give it a name");
