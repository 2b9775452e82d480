import type { OrvTone } from "orv_ui";
import { federalYear, leastOwnWork, ownWork, stateYear, type TaxPerson } from "../../../tax/person/index.ts";

/** What comes back from a tax office, or is owed to it. */
export interface Balance {
  /** "Federal refund", "NC: you owe" */
  readonly label: string;
  readonly amount: number;
  /** None where much is still to come off a refund. */
  readonly tone: OrvTone | undefined;
}

const balance = (of: string, refund: number): Balance =>
  refund < 0
    ? { label: `${of}: you owe`, amount: -refund, tone: "warning" }
    : { label: `${of} refund`, amount: refund, tone: "success" };

/** What the year comes to: the federal return, and those of states where something is due or that were lived in. */
export function balancesOf(person: TaxPerson, year: number): readonly Balance[] {
  const { refund } = federalYear(person, year).federal;
  const states = stateYear(person, year).filter(
    ({ rules, refund, residentDays }) => rules && (refund !== 0 || residentDays > 0),
  );
  const isBeforeMore = refund >= 0 && ownWork(person.taxYears.get(year)) > leastOwnWork;
  const federal = isBeforeMore
    ? { label: "Federal, before self-employment tax", amount: refund, tone: undefined }
    : balance("Federal", refund);
  return [federal, ...states.map((it) => balance(it.state, it.refund))];
}
