import { useDeferredValue, useEffect } from "react";
import type { OpenGuess, TaxPerson } from "../../../tax/person/index.ts";
import { useOpenGuesses } from "../../taxes/balance/use_open_guesses.ts";
import { useTaxPerson } from "../../taxes/use_tax_person.ts";

const none: readonly OpenGuess[] = [];
let open: readonly OpenGuess[] = none;

/** What the returns of the year that is due hang on, as far as that is known; nothing for who hasn't begun with them. */
export const openReturns = (person: TaxPerson) => (hasBegun(person) ? open : none);

const yearDue = ({ today }: TaxPerson) => today.year - 1;
const hasBegun = (person: TaxPerson) => person.taxYears.get(yearDue(person))?.filingStatus !== undefined;

interface Props {
  onFound: () => void;
}

/** Looks for that when nothing else is to do. */
export function TryReturns({ onFound }: Props) {
  const person = useDeferredValue(useTaxPerson());
  return hasBegun(person) && <TryAll person={person} onFound={onFound} />;
}

function TryAll({ person, onFound }: Props & { person: TaxPerson }) {
  const { open: found } = useOpenGuesses(person, yearDue(person), { waits: true });
  useEffect(() => {
    if (found === open) return; // it also runs each time the tab is shown
    open = found;
    onFound();
  }, [found, onFound]);
  return null;
}
