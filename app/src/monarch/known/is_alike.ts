import type { LinkedAccount } from "../../models/index.ts";
import { lastDigits } from "../models/index.ts";

/** What an account is called, and where it is. */
type Looks = Omit<ConstructorParameters<typeof LinkedAccount>[0], "accountId">;

/**
 * Whether two accounts may be one that was linked anew: of one type at one bank, with the same last digits. The bank may
 * show none; then all else has to be the same.
 */
export function isAlike(one: Looks, other: Looks): boolean {
  if (one.type !== other.type || one.institution !== other.institution) return false;
  const [isNamed, isOfKind] = [one.name === other.name, one.subtype === other.subtype];
  const endings = [one, other].map(({ mask }) => lastDigits(mask));
  if (endings.includes(undefined)) return isNamed && isOfKind;
  return endings[0] === endings[1] && (isNamed || isOfKind);
}
