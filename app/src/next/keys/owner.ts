import { OrvAccountInfo } from "orv_auth";
import type { SharedStorage } from "orv_db";
import { readJsonObject } from "platform";

/** Whose records these are; written whenever a key is kept, so that other tabs hear of it. */
export const ownerPath = "keys/owner.json";

export async function noteOwner(storage: SharedStorage, account: OrvAccountInfo | undefined): Promise<void> {
  await storage.writeFile(ownerPath, JSON.stringify(account?.toJson() ?? {}));
}

/**
 * Whether the copy on this device may be opened by who uses the app now. It may be somebody else's: a tab with an older
 * build signs out without it.
 */
export async function isOwnCopy(
  storage: SharedStorage,
  account: OrvAccountInfo | undefined,
): Promise<boolean> {
  const json = readJsonObject(await storage.readFile(ownerPath));
  if (!json) return true;
  const owner = OrvAccountInfo.fromJson(json);
  // Who had no account until now takes their records along.
  if (account?.email && !owner.email) await noteOwner(storage, account);
  return account ? !owner.isOtherThan(account) : owner.email === undefined;
}
