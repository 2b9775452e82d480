import { useCallback, useRef, useSyncExternalStore } from "react";
import type { ChangeNotifier } from "./change_notifier.ts";
import { sameMembers } from "./same_members.ts";

interface Reading<N, T> {
  notifier: N;
  version: number;
  read: (notifier: N) => T;
  value: T;
}

/**
 * What `read` finds in the notifier; the component is drawn again only when that has changed.
 * A read may build a new list each time: a list with the same members counts as the same.
 * Never read something that is changed in place; read its version instead.
 */
export function useListened<N extends ChangeNotifier, T>(notifier: N, read: (notifier: N) => T): T {
  const last = useRef<Reading<N, T> | null>(null);
  const snapshot = useCallback(() => {
    const before = last.current;
    const version = notifier.version;
    if (before?.notifier === notifier && before.version === version && before.read === read) {
      return before.value;
    }
    const fresh = read(notifier);
    const value = before && sameValue(before.value, fresh) ? before.value : fresh;
    last.current = { notifier, version, read, value };
    return value;
  }, [notifier, read]);
  return useSyncExternalStore(notifier.listen, snapshot);
}

function sameValue(a: unknown, b: unknown): boolean {
  return Object.is(a, b) || (Array.isArray(a) && Array.isArray(b) && sameMembers(a, b));
}
