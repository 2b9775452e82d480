import { useState } from "react";
import { type FinancePrefs, FinanceStore } from "../../monarch/index.ts";

export type ChangePrefs = (changes: Partial<FinancePrefs>) => void;

/** What the tab shows. The device keeps it where it can; a browser that doesn't still lets the user choose. */
export function useFinancePrefs(): readonly [FinancePrefs, ChangePrefs] {
  const [prefs, setPrefs] = useState(FinanceStore.readPrefs);
  const change: ChangePrefs = (changes) => {
    setPrefs((before) => ({ ...before, ...changes }));
    FinanceStore.writePrefs(changes);
  };
  return [prefs, change];
}
