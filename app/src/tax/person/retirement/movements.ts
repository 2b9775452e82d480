import { groupBy, memoLast, oncePerRecord, rising, sorted } from "platform";
import type { RetirementMark } from "../../../models/index.ts";
import { forcedContributionYears } from "../../retirement/contribution_years.ts";
import { statusIn } from "../filing_answers.ts";
import type { TaxPerson } from "../tax_person.ts";
import { beforeDeadline, type Movement, yearOf } from "./movement.ts";
import { type GuessedMovement, guessMovements } from "./movement_pairs.ts";
import { isOwnIra, retirementAccounts } from "./retirement_accounts.ts";
import { birthDatesIn, iraLimitOf, peopleOf, saverIdOf } from "./savers.ts";

/** Everything that moved, of all years, in the order of the transactions. */
export function movements(from: TaxPerson): readonly Movement[] {
  const { transactions, categories, retirementMarks } = from;
  const guesses = guessesOf(retirementAccounts(from), transactions, categories, retirementMarks);
  const isCouple = statusIn(from.taxYears, Number.POSITIVE_INFINITY) === "joint";
  const birthDates = birthDatesIn(from, from.today.year, isCouple);
  return settledMovements(guesses, retirementMarks, isCouple, ...birthDates);
}

const guessesOf = memoLast(guessMovements);

const settledMovements = memoLast(
  (
    guesses: readonly GuessedMovement[],
    marks: TaxPerson["retirementMarks"],
    isCouple: boolean,
    ...birthDates: readonly (Temporal.PlainDate | undefined)[]
  ): readonly Movement[] => {
    const [own, spouse] = birthDates;
    const limitsOf = (id: string) =>
      iraLimitOf(id === "own" ? [own] : id === "spouse" ? [spouse] : birthDates);
    const all = guesses.map((guess) =>
      asAnswered(guess, marks.get(guess.txn.id), limitsOf(saverIdOf(guess.of, isCouple))),
    );
    const contributions = all.filter(
      ({ of, flow, isDoubted }) => flow === "contribution" && isOwnIra(of.kind) && !isDoubted,
    );
    const bySaver = groupBy(contributions, ({ of }) => saverIdOf(of, isCouple));
    const forced = new Map(
      [...bySaver].flatMap(([id, its]) => [
        ...forcedYears(its, (year) => peopleOf(id, isCouple) * limitsOf(id)(year)),
      ]),
    );
    return all.map((it) => {
      const year = forced.get(it.txn.id);
      return year === undefined ? it : { ...it, year, answered: false };
    });
  },
);

/** By account id, the oldest first. */
export const movementsByAccount = oncePerRecord((moved: readonly Movement[]) => {
  const byAccount = groupBy(moved, ({ of }) => of.account.id);
  return new Map(
    [...byAccount].map(([id, its]) => [
      id,
      sorted(
        its,
        rising(({ txn }) => txn.date),
      ),
    ]),
  );
});

type LimitOf = (year: number) => number;

function asAnswered(
  { of, txn, guess }: GuessedMovement,
  mark: RetirementMark | undefined,
  limitOf: LimitOf,
): Movement {
  const flow = mark?.flow ?? guess;
  const isContribution = flow === "contribution";
  const isDoubted = isContribution && !mark && Math.abs(txn.amount) > limitOf(yearOf(txn));
  const isOpen = isContribution && (isDoubted || beforeDeadline(txn));
  const year = (isContribution ? mark?.forYear : undefined) ?? (isOpen ? undefined : yearOf(txn));
  return { of, txn, flow, answered: mark !== undefined, year, isDoubted };
}

const forcedYears = (contributions: readonly Movement[], limitOf: LimitOf) =>
  forcedContributionYears(
    contributions.map(({ txn, year }) => ({
      id: txn.id,
      date: txn.date,
      amount: Math.abs(txn.amount),
      year,
    })),
    limitOf,
  );
