import type { MonarchAccount } from "../../../monarch/index.ts";
import type { TaxPerson } from "../tax_person.ts";

const institutionMark = "inst~";

/** The id of the one 1099 that an institution sends for all accounts. */
export const institutionId = (institution: string) =>
  `${institutionMark}${institution.toLowerCase().replace(/[^a-z0-9]+/g, "-")}`;

export const isMerged = ({ profile }: TaxPerson, institution: string | undefined): boolean =>
  institution !== undefined && (profile?.mergedInstitutions ?? []).includes(institution);

/** Under which id the 1099 is typed that has an account's income. */
export function senderOf(
  from: TaxPerson,
  { id, institution }: Pick<MonarchAccount, "id" | "institution">,
): string {
  return institution !== undefined && isMerged(from, institution) ? institutionId(institution) : id;
}

/**
 * Whether what was typed under an id counts. That of an account rests while its institution sends one 1099 for all
 * accounts, and that of the institution while it doesn't.
 */
export function isSender(from: TaxPerson, id: string): boolean {
  if (id.startsWith(institutionMark))
    return (from.profile?.mergedInstitutions ?? []).some((name) => institutionId(name) === id);
  const account = from.allAccounts.find((it) => it.id === id);
  return !account || senderOf(from, account) === id;
}
