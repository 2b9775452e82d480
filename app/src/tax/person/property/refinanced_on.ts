import type { PersonalHome } from "../../../models/index.ts";
import type { MonarchAccount } from "../../../monarch/index.ts";
import { daysBetween } from "../../days.ts";
import { oldestFirst } from "../../in_order.ts";
import type { TaxPerson } from "../tax_person.ts";
import { loanTimeOf } from "./house_stages.ts";
import { keptHomeOf } from "./kept_home.ts";

/** The day of the year on which a home's loan took the place of another one, whose lender sends a 1098, too. */
export function refinancedOn(
  home: PersonalHome,
  loan: MonarchAccount,
  year: number,
  person: TaxPerson,
): string | undefined {
  const owedOn = (id: string) =>
    oldestFirst((person.balances.get(id) ?? []).filter(({ balance }) => Math.abs(balance) > 1));
  const [first] = owedOn(loan.id);
  if (!first?.date.startsWith(`${year}-`)) return undefined;
  if (keptHomeOf(home, year - 1, person)) return first.date;

  const isNear = (day: string) => Math.abs(daysBetween(day, first.date)) < 60;
  const { boughtOn } = loanTimeOf(home, person);
  if (boughtOn && isNear(boughtOn.toString())) return undefined;
  // The bank data shows a loan of no house that ended then.
  const ofHouses = [...person.homes, ...person.rentals].map((house) => house.monarchMortgageAccountId);
  const isReplaced = person.allAccounts.some(({ id, type }) => {
    const last = type === "loan" && !ofHouses.includes(id) ? owedOn(id).at(-1) : undefined;
    return last && isNear(last.date) && Math.abs(last.balance) > Math.abs(first.balance) / 2;
  });
  return isReplaced ? first.date : undefined;
}
