import { isOnHomeScreen } from "./home_screen.ts";

/**
 * What the browser withholds that the app cannot do without, and what to do about it, in words to be
 * shown in place of the app. Undefined when all is there.
 */
export function missingPlatform(): string | undefined {
  if (!isSecureContext) {
    const port = location.port && `:${location.port}`;
    return `This page came over an unprotected connection, where browsers keep no private data safe. Open the app by an address that begins with https:// or, on the computer that serves it, by http://localhost${port}.`;
  }
  if (isStorageBlocked()) {
    return `This browser keeps no data for ${location.host}, so nothing you enter would be saved. If this is a private window, open the app in an ordinary one. Otherwise allow cookies and site data for this address in the browser's settings, then load the page again.`;
  }
  if (!isRecent()) {
    return isOnHomeScreen() !== undefined
      ? "This version of iOS is too old for the app. Update it in Settings → General → Software Update. Another browser wouldn't help, as all of them use what iOS brings."
      : "This browser is too old for the app. Update it, or open the app in a current Chrome, Edge, Firefox or Safari.";
  }
  return undefined;
}

/** Browsers block all kinds of storage together; this kind tells at once. */
function isStorageBlocked(): boolean {
  try {
    return !localStorage;
  } catch {
    return true;
  }
}

/** What came last to each engine of all that the app uses and no few lines could replace. */
function isRecent(): boolean {
  const needed = [
    globalThis.indexedDB,
    globalThis.BroadcastChannel,
    navigator.locks,
    AbortSignal.timeout,
    Array.prototype.toSorted,
    Intl.Segmenter,
    matchMedia("(width >= 0px)").matches, // iOS 16.4, which also reads all of the app's patterns
  ];
  return needed.every(Boolean);
}
