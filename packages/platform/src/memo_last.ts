import { type Remarked, retold, withRemarks } from "./remarks.ts";
import { sameMembers } from "./same_members.ts";

/**
 * `build`, run again only when one of its arguments is another object than the last time. Lists and records
 * that haven't changed stay the same objects here, so whatever is worked out from them stays, too.
 */
export function memoLast<A extends readonly unknown[], T>(build: (...args: A) => T): (...args: A) => T {
  let last: { readonly args: A; readonly result: Remarked<T> } | undefined;
  return (...args) => {
    if (!last || !sameMembers(last.args, args)) last = { args, result: withRemarks(() => build(...args)) };
    return retold(last.result);
  };
}
