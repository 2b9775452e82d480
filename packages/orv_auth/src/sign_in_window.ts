import { leaveLayers } from "orv_ui";
import { isOnHomeScreen } from "platform";
import { SignInError } from "./sign_in_error.ts";

interface SignInWindow {
  readonly go: (address: string) => void | Promise<void>;
  readonly close: () => void;
}

/**
 * Opens an empty window for Google's page. Browsers allow it only while the user's tap is handled. An app on the Home
 * Screen of an iPhone has but one window: another would be Safari's, which shares nothing with the app.
 */
export function openSignInWindow(): SignInWindow {
  if (isOnHomeScreen()) return { go: leaveFor, close: () => {} };
  const opened = window.open("", "_blank", "popup,width=500,height=680");
  if (!opened) {
    throw new SignInError(
      "popupBlocked",
      "The browser blocked the sign-in window. Allow pop-ups for this page and try again.",
    );
  }
  opened.opener = null; // Google's page has no business in this window
  return { go: (address) => opened.location.replace(address), close: () => opened.close() };
}

/** What stands in an open editor goes with the page, so its user is asked first. */
async function leaveFor(address: string): Promise<void> {
  if (!(await leaveLayers())) throw new SignInError("canceled", "The user stays with what is open.");
  location.assign(address);
}

/** An answer that is already on its way may come this many milliseconds after the user. */
const grace = 500;

/**
 * Fails when the user is back in this window. The pop-up itself cannot be asked: Google's page cuts all ties
 * to the window that opened it, which makes it look closed from the start.
 */
export function userCameBack(stop: AbortSignal): Promise<never> {
  return new Promise((_, reject) => {
    const give = () => reject(new SignInError("canceled", "The sign-in was left without an answer."));
    const cameBack = () => document.visibilityState === "visible" && setTimeout(give, grace);
    addEventListener("focus", cameBack, { signal: stop });
    document.addEventListener("visibilitychange", cameBack, { signal: stop }); // phones open a tab, not a window
  });
}
