import { DbEngine, DeviceIdentity, EncryptedLocalStorage, type SharedStorage } from "orv_db";
import { modelRegistry } from "../../db/model_registry.ts";
import type { DataKey } from "../crypto/index.ts";

/** The key fits its recovery file, but nothing that lies on the device opens with it. */
export class UnreadableCopyError extends Error {
  override readonly name = "UnreadableCopyError";
}

/** Opens this device's copy of the sealed store. */
export async function openCopy(storage: SharedStorage, key: DataKey): Promise<DbEngine> {
  // Each time anew: after a sign-out the store is another device's.
  const { id: device } = await DeviceIdentity.resolve(storage, "corvane.next");
  const sealed = new EncryptedLocalStorage(storage, await key.cipher);
  // A sealed log is sent whole with every edit, and one of bank data is ten times as long as others.
  const engine = new DbEngine({ device, storage: sealed, registry: modelRegistry, segmentLength: 50 });
  try {
    await engine.load();
  } catch (error) {
    if (engine.end !== "replaced") throw error;
    return openCopy(storage, key); // the device has got another name since
  }
  if (!sealed.opensNothing) return engine;
  await engine.dispose();
  throw new UnreadableCopyError("Nothing in it can be opened.");
}
