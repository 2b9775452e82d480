import { lifecycle } from "platform";
import { MonarchService } from "../../monarch/index.ts";

/**
 * Asks Monarch for what is new when the user comes back, whatever tab that is: an app may stay open for days. A window
 * that was in sight all the time is come back to by a click into it. Returns how to stop.
 */
export function keepBankData(): () => void {
  const look = () => void MonarchService.instance.syncIfStale();
  const stop = lifecycle.listen(() => lifecycle.value === "resumed" && look());
  addEventListener("focus", look);
  return () => {
    stop();
    removeEventListener("focus", look);
  };
}
