import { federalYear, stateYear, type TaxPerson } from "../../../tax/person/index.ts";

/** What comes back from a tax office, or is owed to it. */
export interface Balance {
  /** "Federal refund", "NC: you owe" */
  readonly label: string;
  readonly amount: number;
  readonly isOwed: boolean;
}

const balance = (of: string, refund: number): Balance => ({
  label: refund < 0 ? `${of}: you owe` : `${of} refund`,
  amount: Math.abs(refund),
  isOwed: refund < 0,
});

/** What the year comes to: the federal return, and those of states where something is due or that were lived in. */
export function balancesOf(person: TaxPerson, year: number): readonly Balance[] {
  const { refund } = federalYear(person, year).federal;
  const states = stateYear(person, year).filter(
    ({ rules, refund, residentDays }) => rules && (refund !== 0 || residentDays > 0),
  );
  return [balance("Federal", refund), ...states.map((it) => balance(it.state, it.refund))];
}
