import { roundHalfAway, sumMoney } from "platform";
import { FederalInput, inputKey } from "../../federal/federal_input.ts";
import { whichMake } from "../../which_make.ts";
import { wholeDollars } from "../../whole_dollars.ts";
import { typed as typedIn } from "../change.ts";
import type { Granted } from "../granted.ts";
import { stateYear } from "../returns/year_returns.ts";
import type { TaxPerson } from "../tax_person.ts";

/** Where what a state takes off besides is typed. */
const typedFor: { readonly [state: string]: FederalInput } = {
  NC: "ncDeductions",
  DC: "dcSubtractions",
  SC: "scSubtractions",
};

/** Beside a typed amount: the same one, once it is said to be something else than what comes off by itself. */
const isOtherKey = (key: string) => `${key}.isOther`;

/**
 * These fields once asked for all that a state takes off, also for what the return has known ever since. Whether a
 * typed amount has that in it, only the user can say.
 */
export const takenOffTwice = (person: TaxPerson, year: number): readonly Granted[] =>
  stateYear(person, year).flatMap(({ state, working }) => {
    const input = typedFor[state];
    if (!input || !working) return [];
    const key = inputKey(input);
    const typed = person.taxYears.get(year)?.amount(key) ?? 0;
    const byItself = working.subtractions.filter(({ id }) => id !== "other").map(({ amount }) => amount);
    const some = whichMake(typed, byItself, { amountOf: (amount) => amount, within: typed / 4 });
    const isAnswered = person.taxYears.get(year)?.amount(isOtherKey(key)) === typed;
    if (typed < 0.5 || isAnswered || !some) return [];
    const inIt = sumMoney(some, (amount) => amount);
    const rest = roundHalfAway(typed - inIt, 2);
    // What was typed comes from a form in whole dollars.
    const left = rest > typed / 50 ? rest : undefined;
    return [
      {
        key: `${year} ${key}`,
        text: `Are the ${wholeDollars(inIt)} that come off by themselves also in “${FederalInput[input].label}”?`,
        answers: [
          {
            label: "Yes, in both",
            detail: left
              ? `They come off once, and so do the ${wholeDollars(left)} typed beside them`
              : "They come off once",
            changes: [typedIn(year, { [key]: left })],
          },
          {
            label: "No, that is something else",
            detail: "Both come off",
            changes: [typedIn(year, { [isOtherKey(key)]: typed })],
          },
        ],
      },
    ];
  });
