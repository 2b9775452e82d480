import type { OrvAccountInfo } from "orv_auth";
import { DbEngine, DeviceIdentity, EncryptedLocalStorage, SealedCopy, type SharedStorage } from "orv_db";
import { withTabLock } from "platform";
import { modelRegistry } from "../../db/model_registry.ts";
import { type DataKey, type RecoveryFile, resealFields } from "../crypto/index.ts";
import { Joining, joiningFile, joiningPath } from "./joining.ts";
import { readRecovery, recoveryPath } from "./key_files.ts";
import type { NextPlaces } from "./next_places.ts";
import { isOwnCopy, noteOwner, ownerPath } from "./owner.ts";

/** The key fits its recovery file, but nothing that lies on the device opens with it. */
export class UnreadableCopyError extends Error {
  override readonly name = "UnreadableCopyError";
}

/** Somebody's time at this device, from their sign-in to their sign-out. */
export interface Visit {
  /** What the device is called as long as nobody signs out, in whatever tab. */
  readonly device: string;
  /** Whether this tab has heard that they have left. */
  readonly hasEnded: () => boolean;
}

/** The sealed records on this device, open with their key. */
export interface OpenCopy {
  readonly engine: DbEngine;
  readonly key: DataKey;
}

export interface Adoption {
  readonly visit: Visit;
  readonly key: DataKey;
  /** The recovery file of this key. */
  readonly file: RecoveryFile;
  /** Whether Drive has records of this key that the device may lack. */
  readonly joins: boolean;
  /** Other keys under which this device's copy may be sealed. */
  readonly others: readonly (DataKey | undefined)[];
  /** Whether a copy that none of the keys opens may be given up. */
  readonly loseCopy: boolean;
}

/**
 * The sealed store's files and key on this device, which all its tabs share. A recovery file and the key that it names
 * are of use only together, so the file is written first: what is cut short there is "locked", and loses nothing.
 */
export class DeviceCopy {
  readonly #places: NextPlaces;
  readonly #onNews: () => void;
  #storage: SharedStorage | undefined;

  /** `onNews` hears when another tab has changed the key. */
  constructor(places: NextPlaces, onNews: () => void) {
    this.#places = places;
    this.#onNews = onNews;
  }

  async recovery(): Promise<RecoveryFile | undefined> {
    return readRecovery(await this.#files());
  }

  /** What is still to be done before this copy shows what is in Drive. */
  async joining(): Promise<Joining | undefined> {
    return Joining.of(await this.#files());
  }

  async deviceName(): Promise<string> {
    return new SealedCopy(await this.#files()).name();
  }

  /** Whether there is anything at all. */
  async isEmpty(): Promise<boolean> {
    return new SealedCopy(await this.#files()).isEmpty();
  }

  /** Removes the copy and its key if they belong to somebody else than `account`; an older build leaves them behind. */
  removeOthers(account: OrvAccountInfo | undefined): Promise<boolean> {
    return this.#alone(async (storage) => {
      if (await isOwnCopy(storage, account)) return false;
      await this.#clear(storage);
      return true;
    });
  }

  /** Undefined while there is no key. */
  open(): Promise<OpenCopy | undefined> {
    return this.#alone(async (storage) => {
      const file = await readRecovery(storage);
      const key = file && (await this.#places.vault.read());
      if (!key || (await key.id()) !== file.kid) return undefined;
      return { key, engine: await openEngine(storage, key) };
    });
  }

  /** Keeps the first key of this device; false when another tab was faster. */
  keep(key: DataKey, file: RecoveryFile, visit: Visit): Promise<boolean> {
    return this.#during(visit, async (storage) => {
      const text = JSON.stringify(file);
      const isFirst = await storage.change([{ path: recoveryPath, write: text }], {
        [recoveryPath]: undefined,
      });
      if (!isFirst && (await storage.readFile(recoveryPath)) !== text) return false;
      await this.#keepKey(storage, key);
      return true;
    });
  }

  /**
   * Takes over a key that is in use elsewhere. What this device has is sealed anew under it, and meets the records of
   * the others as if it had been there all along. False, and nothing happens, when that would lose the copy.
   */
  adopt({ visit, key, file, joins, others, loseCopy }: Adoption): Promise<boolean> {
    return this.#during(visit, async (storage) => {
      const copy = new SealedCopy(storage);
      const vaulted = await this.#places.vault.read().catch(() => undefined);
      const own = await firstThatOpens(copy, [key, ...others, vaulted]);
      if (!own && !loseCopy) return false;
      if (!own) await storage.clear();
      const kid = await key.id();
      const isOfTwo = own !== undefined && (await readRecovery(storage))?.kid !== kid;
      const along = [
        { path: recoveryPath, write: JSON.stringify({ ...file, kid }) },
        ...(joins ? [joiningFile(isOfTwo)] : []),
      ];
      if (isOfTwo) {
        await copy.reseal(await own.cipher, await key.cipher, along, (line) => resealFields(line, own, key));
      } else {
        await storage.change(along);
      }
      await this.#keepKey(storage, key);
      return true;
    });
  }

  /** Removes everything without looking at it. */
  remove(): Promise<void> {
    return this.#alone((storage) => this.#clear(storage));
  }

  async #clear(storage: SharedStorage): Promise<void> {
    await storage.clear();
    await this.#places.vault.delete();
  }

  async #keepKey(storage: SharedStorage, key: DataKey): Promise<void> {
    await noteOwner(storage, this.#places.session.account); // comes first: no key may lie here that is nobody's
    await this.#places.vault.write(key);
  }

  async #files(): Promise<SharedStorage> {
    if (this.#storage) return this.#storage;
    const storage = await this.#places.openStorage();
    storage.listen((paths) => {
      if (paths.some((path) => [recoveryPath, ownerPath, joiningPath].includes(path))) this.#onNews();
    });
    this.#storage = storage;
    return storage;
  }

  /** What took long may come to its end when somebody else is here: then it leaves nothing behind. */
  #during<T>(visit: Visit, work: (storage: SharedStorage) => Promise<T>): Promise<T> {
    return this.#alone(async (storage) => {
      const isHere = !visit.hasEnded() && (await new SealedCopy(storage).isStill(visit.device));
      if (!isHere) throw new Error("You have signed out meanwhile.");
      return work(storage);
    });
  }

  /** Runs while no other tab opens the copy or changes its key. */
  async #alone<T>(work: (storage: SharedStorage) => Promise<T>): Promise<T> {
    const storage = await this.#files();
    return withTabLock(`${storage.name}-key`, () => work(storage));
  }
}

async function openEngine(storage: SharedStorage, key: DataKey): Promise<DbEngine> {
  // Each time anew: after a sign-out the store is another device's.
  const device = await DeviceIdentity.resolve(storage, "corvane.next");
  const sealed = new EncryptedLocalStorage(storage, await key.cipher);
  const engine = new DbEngine({
    device,
    storage: sealed,
    registry: modelRegistry,
    // Bank data is written anew again and again: short logs, as each is sent whole with every edit, and not for ever.
    segmentLength: 50,
    segmentSize: 20_000,
    dropsPublishedLogs: true,
  });
  try {
    await engine.load();
  } catch (error) {
    if (engine.end !== "replaced") throw error;
    return openEngine(storage, key); // the device has got another name since
  }
  if (!sealed.opensNothing) return engine;
  await engine.dispose();
  throw new UnreadableCopyError("Nothing in it can be opened.");
}

async function firstThatOpens(
  copy: SealedCopy,
  keys: readonly (DataKey | undefined)[],
): Promise<DataKey | undefined> {
  for (const key of keys) if (key && (await copy.opensWith(await key.cipher))) return key;
  return undefined;
}
