import type { SharedStorage } from "orv_db";
import { OrvAccountInfo } from "../orv_account_info.ts";

/** How the user runs the app: signed in with Google, or on this device alone. */
export type AuthMode = "google" | "local";

export const modeFile = "session.json";
const accountFile = "account.json";

/** What was chosen on this device. An unreadable choice counts as none: the user is asked again. */
export async function readAuthMode(storage: SharedStorage): Promise<AuthMode | undefined> {
  const text = await storage.readFile(modeFile);
  try {
    const mode = text === undefined ? undefined : JSON.parse(text)?.mode;
    return mode === "google" || mode === "local" ? mode : undefined;
  } catch (error) {
    console.debug("Unreadable saved auth mode, asking again: ", error);
    return undefined;
  }
}

/** Whose records these are, as far as that is known. */
export async function readAccount(storage: SharedStorage): Promise<OrvAccountInfo> {
  const text = await storage.readFile(accountFile);
  try {
    return text === undefined ? new OrvAccountInfo() : OrvAccountInfo.fromJson(JSON.parse(text));
  } catch (error) {
    console.debug("Unreadable saved account, carrying on without it: ", error);
    return new OrvAccountInfo();
  }
}

/** Remembers both at once, so that no other tab sees half of it. Without a mode both are forgotten. */
export async function saveChoice(
  storage: SharedStorage,
  mode: AuthMode | undefined,
  account?: OrvAccountInfo,
): Promise<void> {
  await storage.change([
    mode ? { path: modeFile, write: JSON.stringify({ mode }) } : { path: modeFile, remove: true },
    account
      ? { path: accountFile, write: JSON.stringify(account.toJson()) }
      : { path: accountFile, remove: true },
  ]);
}
