import { useDeferredValue, useEffect } from "react";
import type { OpenGuess } from "../../../tax/person/index.ts";
import { useOpenGuesses } from "../../taxes/balance/use_open_guesses.ts";
import { useTaxPerson } from "../../taxes/use_tax_person.ts";

const none: readonly OpenGuess[] = [];
let open: readonly OpenGuess[] = none;

/** What the returns of the year that is due hang on, as far as that is known. */
export const openReturns = () => open;

/** Looks for that when nothing else is to do, for whoever has begun with their taxes. */
export function TryReturns({ onFound }: { onFound: () => void }) {
  const person = useDeferredValue(useTaxPerson());
  const year = person.today.year - 1;
  const all = useOpenGuesses(person, year, { waits: true });
  const found = person.taxYears.get(year)?.filingStatus ? all.open : none;
  useEffect(() => {
    open = found;
    onFound();
  }, [found, onFound]);
  return null;
}
