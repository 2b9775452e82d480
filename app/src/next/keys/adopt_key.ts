import { SealedCopy, type SharedStorage } from "orv_db";
import type { DataKey, RecoveryFile } from "../crypto/index.ts";
import { readRecovery, recoveryPath } from "./key_files.ts";
import type { SecureKeyVault } from "./key_vault.ts";

interface Device {
  readonly storage: SharedStorage;
  readonly vault: SecureKeyVault;
}

export interface Adoption {
  readonly key: DataKey;
  /** The recovery file of this key. */
  readonly file: RecoveryFile;
  /** Other keys under which this device's copy may be sealed. */
  readonly others: readonly (DataKey | undefined)[];
  /** Whether a copy that none of the keys opens may be given up. */
  readonly loseCopy: boolean;
}

/**
 * Makes a key the one of this device. What the device has is sealed anew under it, and meets the records of other
 * devices as if it had been there all along. False, and nothing happens, when that would lose the device's copy.
 */
export async function adoptKey({ storage, vault }: Device, adoption: Adoption): Promise<boolean> {
  const { key, file, others, loseCopy } = adoption;
  const copy = new SealedCopy(storage);
  const own = await keyOf(copy, [key, ...others]);
  if (!own && !loseCopy) return false;
  const along = [{ path: recoveryPath, write: JSON.stringify(file) }];
  if (!own) await storage.clear();
  if (own && (await readRecovery(storage))?.kid !== file.kid) {
    await copy.reseal(await own.cipher, await key.cipher, along);
  } else {
    await storage.change(along);
  }
  await vault.write(key);
  return true;
}

async function keyOf(copy: SealedCopy, keys: readonly (DataKey | undefined)[]): Promise<DataKey | undefined> {
  for (const key of keys) if (key && (await copy.opensWith(await key.cipher))) return key;
  return undefined;
}
