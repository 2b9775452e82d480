import { memoLast } from "platform";
import type { RetirementAccountInfo, Whose } from "../../models/index.ts";
import type { MonarchAccount, MonarchTxn } from "../../monarch/index.ts";
import type { TaxPerson } from "./tax_person.ts";

/** Which of a couple the owners in the bank data are, by their ids; those of whom nobody knows it are missing. */
export const ownersIn = ({ accounts, retirementAccounts, nameInBank }: TaxPerson) =>
  ownersOf(accounts, retirementAccounts, nameInBank);

/** Which of a couple a payment came to: its own owner, else that of its account. */
export function whosePayment(person: TaxPerson, { ownerId, accountId }: MonarchTxn): Whose | undefined {
  const owner = ownerId ?? person.allAccounts.find(({ id }) => id === accountId)?.ownerId;
  return owner === undefined ? undefined : ownersIn(person).get(owner);
}

/** What was said of one account tells whose all of the same owner are; of two owners, one also tells the other. */
const ownersOf = memoLast(
  (
    accounts: readonly MonarchAccount[],
    infos: ReadonlyMap<string, RetirementAccountInfo>,
    name: string | undefined,
  ): ReadonlyMap<string, Whose> => {
    const owned = accounts.filter(({ ownerId }) => ownerId !== undefined);
    const ids = [...new Set(owned.map(({ ownerId }) => ownerId!))];
    const known = new Map<string, Whose>();
    for (const { ownerId, ownerName } of owned) {
      if (isSameName(ownerName, name)) known.set(ownerId!, "own");
    }
    for (const { id, ownerId } of owned) {
      const said = infos.get(id)?.owner;
      if (said) known.set(ownerId!, said);
    }
    const [told, ...others] = known;
    const untold = ids.filter((id) => !known.has(id));
    if (told && others.length === 0 && untold.length === 1)
      known.set(untold[0]!, told[1] === "own" ? "spouse" : "own");
    return known;
  },
);

/** "Ana" is the same as "Ana Reyes". */
function isSameName(one: string | undefined, other: string | undefined): boolean {
  const [a, b] = [one, other].map((name) => name?.trim().toLowerCase().split(/\s+/) ?? []);
  const length = Math.min(a!.length, b!.length);
  return length > 0 && a!.slice(0, length).join(" ") === b!.slice(0, length).join(" ");
}
