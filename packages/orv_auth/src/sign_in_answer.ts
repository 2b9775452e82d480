import type { OrvAuth } from "./orv_auth.ts";
import { showPlainPage } from "./plain_page.ts";

/** Whether the app was opened by Google coming back with an answer. */
export function isSignInAnswer({ searchParams }: URL): boolean {
  return searchParams.has("state") && (searchParams.has("code") || searchParams.has("error"));
}

/**
 * What the app does in Google's pop-up in place of starting: it takes the answer, then closes the window.
 * Where no tab of the app is left, or the window stays open, it starts the app here.
 */
export async function showSignInAnswer(auth: OrvAuth, place: HTMLElement): Promise<void> {
  const answer = new URL(location.href);
  history.replaceState(null, "", "/"); // a code belongs in no history
  showPlainPage(place, "Signing in …");
  try {
    const heard = await auth.finishSignIn(answer);
    if (heard) close();
    setTimeout(() => location.replace("/"), heard ? 500 : 0);
  } catch (error) {
    showPlainPage(place, (error as Error).message, `Open ${document.title}`);
  }
}
