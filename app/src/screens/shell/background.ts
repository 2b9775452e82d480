import { keepAccountRows } from "./keep_account_rows.tsx";
import { keepCatalog } from "./keep_catalog.ts";

/** Starts what goes on while the shell is shown, whatever tab that is. Returns how to stop. */
export function startBackground(): () => void {
  const stops = [keepAccountRows(), keepCatalog()];
  return () => {
    for (const stop of stops) stop();
  };
}
