import type { Storage } from "orv_db";
import { readJsonObject } from "platform";
import type { RecoveryFile } from "../crypto/index.ts";

/** On the device and in Drive, beside the sealed records: the key for who has the recovery code. */
export const recoveryPath = "keys/recovery.json";

/** The file as it can be used; one that is damaged counts as none. */
export async function readRecovery(storage: Storage): Promise<RecoveryFile | undefined> {
  const json = readJsonObject(await storage.readFile(recoveryPath));
  return typeof json?.box === "string" ? (json as unknown as RecoveryFile) : undefined;
}
