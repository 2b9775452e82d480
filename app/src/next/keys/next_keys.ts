import { type DbEngine, EncryptedRemoteStorage, type RemoteStorage, type SharedStorage } from "orv_db";
import { withTabLock, wordsFor } from "platform";
import type { StoreRecords } from "../../services/store/store_records.ts";
import {
  DataKey,
  newRecoveryCode,
  type RecoveryFile,
  unwrapRecovery,
  wrapForRecovery,
} from "../crypto/index.ts";
import { type Adoption, adoptKey } from "./adopt_key.ts";
import { publishRecovery, readRecovery, recoveryPath } from "./key_files.ts";
import type { NextLock } from "./next_lock.ts";
import type { NextPlaces } from "./next_places.ts";
import { openCopy, UnreadableCopyError } from "./open_copy.ts";
import { isOwnCopy, noteOwner, ownerPath } from "./owner.ts";

/** What came of a recovery code; "losesCopy" when this device has something that would have to be given up. */
export type Unlocking = "unlocked" | "wrongCode" | "losesCopy";

/** A key that is made and not kept yet: its recovery code has to be safe first. */
interface Setup {
  readonly key: DataKey;
  readonly code: string;
  file?: RecoveryFile;
}

/**
 * The life of the sealed store's key: from its making, or its way here from another device, to the sign-out. What
 * this tab shows follows from the files on the device, which all tabs share; whoever changes them calls `follow`.
 */
export class NextKeys {
  readonly #records: StoreRecords;
  #places: NextPlaces | undefined;
  #storage: SharedStorage | undefined;
  #drive: Promise<RemoteStorage> | undefined;
  #engine: DbEngine | undefined;
  #held: DataKey | undefined;
  #closed: Exclude<NextLock, "ready"> = "opening";
  #error: string | undefined;
  #isUsed = false;
  #opening: Promise<void> | undefined;
  #following: Promise<void> = Promise.resolve();
  #connecting: Promise<void> | undefined;
  #setup: Setup | undefined;
  #keyMismatch = false;
  #hasVoidCode = false;

  /** `records` get the engine while there is one, and tell their listeners of everything here. */
  constructor(records: StoreRecords) {
    this.#records = records;
  }

  get lock(): NextLock {
    return this.#engine ? "ready" : this.#closed;
  }

  /** Why it is "failed", in words for the user. */
  get error(): string | undefined {
    return this.#error;
  }

  /** The key while the store is "ready". */
  get held(): DataKey | undefined {
    return this.#held;
  }

  /** Drive has the records of another key, so nothing is exchanged with it. */
  get keyMismatch(): boolean {
    return this.#keyMismatch;
  }

  /** A key was made elsewhere while the user was shown a recovery code: that code opens nothing. */
  get hasVoidCode(): boolean {
    return this.#hasVoidCode;
  }

  forgetVoidCode(): void {
    this.#hasVoidCode = false;
    this.#records.notify();
  }

  // What this tab shows

  /** Opens the store, once until the user leaves; kept when it is known what can be shown. */
  open(places: NextPlaces): Promise<void> {
    if (places !== this.#places) {
      if (this.#places) this.#leave();
      this.#places = places;
      this.#storage = undefined;
      places.session.listen(() => places === this.#places && this.#followSession());
    }
    this.#opening ??= this.follow();
    return this.#opening;
  }

  /** Makes this tab what the device's files say, one call after the other. Never fails. */
  follow(): Promise<void> {
    this.#following = this.#following.then(async () => {
      try {
        await this.#alone((storage) => this.#openCopy(storage));
        if (this.#engine) void this.#connect();
        else this.#show(await this.#stateWithoutKey());
      } catch (error) {
        this.#show("failed", failure(error));
      }
    });
    return this.#following;
  }

  #followSession(): void {
    const { account, syncing } = this.#session;
    if (!syncing) this.#drive = undefined;
    if (account || !this.#isUsed) {
      this.#isUsed = account !== undefined;
      if (this.#opening) void this.follow();
      return;
    }
    this.#isUsed = false;
    this.#leave();
  }

  /** Whoever comes next opens it anew. */
  #leave(): void {
    this.#opening = undefined;
    this.#drive = undefined;
    this.#following = this.#following.then(() => this.#close());
  }

  async #openCopy(storage: SharedStorage): Promise<void> {
    const { vault, session } = this.#places!;
    if (!(await isOwnCopy(storage, session.account))) {
      await this.#close();
      await storage.clear();
      await vault.delete();
    }
    if (this.#engine && !this.#engine.end) return;
    await this.#close();
    const file = await readRecovery(storage);
    const key = file && (await vault.read());
    if (!key || (await key.id()) !== file.kid) return; // neither is of any use without the other
    const engine = await openCopy(storage, key);
    this.#held = key;
    this.#engine = engine;
    this.#forgetSetup();
    engine.listen(() => engine.end && engine === this.#engine && this.follow());
    this.#records.attach(engine);
  }

  /** Ends the engine, and is done when nothing is written any more. */
  async #close(): Promise<void> {
    const engine = this.#engine;
    if (!engine) return;
    this.#engine = undefined;
    this.#held = undefined;
    this.#keyMismatch = false;
    this.#records.detach();
    this.#show("opening");
    await engine.dispose();
  }

  async #stateWithoutKey(): Promise<Exclude<NextLock, "ready">> {
    if (await readRecovery(await this.#openStorage())) return "locked";
    const { account, syncing } = this.#session;
    if (!account) return "needsSetup";
    if (!syncing) return "waitingForDrive";
    try {
      const drive = await this.#openDrive();
      return (await drive.readFile(recoveryPath)) === undefined ? "needsSetup" : "locked";
    } catch (error) {
      console.debug("Reading corvane.next.db keys failed: ", error);
      return "waitingForDrive";
    }
  }

  #show(lock: Exclude<NextLock, "ready">, error?: string): void {
    if (lock !== "needsSetup") this.#forgetSetup();
    this.#closed = lock;
    this.#error = error;
    this.#records.notify();
  }

  #forgetSetup(): void {
    if (this.#setup) this.#hasVoidCode = true;
    this.#setup = undefined;
  }

  // Making a key

  /** Gives the recovery code that the user has to save. Nothing is kept before `finishSetup`. */
  beginSetup(): string {
    this.#setup = { key: DataKey.random(), code: newRecoveryCode() };
    return this.#setup.code;
  }

  /** Keeps the key, unless another device or tab was first. After a failure it can be called again. */
  async finishSetup(): Promise<void> {
    const setup = this.#setup;
    if (!setup) return;
    setup.file ??= await wrapForRecovery(setup.key, setup.code);
    const { file } = setup;
    const isFirst =
      (!this.#session.syncing || (await publishRecovery(await this.#openDrive(), file))) &&
      (await this.#alone((storage) => this.#keep(storage, setup.key, file)));
    if (isFirst) this.#setup = undefined;
    await this.follow();
  }

  async #keep(storage: SharedStorage, key: DataKey, file: RecoveryFile): Promise<boolean> {
    const change = { path: recoveryPath, write: JSON.stringify(file) };
    if (!(await storage.change([change], { [recoveryPath]: undefined }))) return false;
    await this.#places!.vault.write(key);
    await noteOwner(storage, this.#session.account);
    return true;
  }

  // Getting a key that is there

  /**
   * Tries the code on Drive's recovery file and on this device's. What the device has is kept and meets what Drive
   * has, unless no key opens it and the user has agreed to `loseCopy`. Fails when Drive has to be asked and can't be.
   */
  async unlockWithCode(code: string, loseCopy = false): Promise<Unlocking> {
    const drive = await this.#recoveryInDrive();
    const own = await readRecovery(await this.#openStorage());
    const [driveKey, ownKey] = await Promise.all(
      [drive.file, own].map((file) => file && unwrapRecovery(file, code)),
    );
    if (driveKey) return this.#adopt({ key: driveKey, file: drive.file!, others: [ownKey], loseCopy });
    if (ownKey && !this.#engine) {
      return this.#adopt({ key: ownKey, file: own!, others: [], loseCopy: false });
    }
    if (drive.problem) throw drive.problem;
    return "wrongCode";
  }

  async #recoveryInDrive(): Promise<{
    readonly file?: RecoveryFile | undefined;
    readonly problem?: unknown;
  }> {
    if (!this.#session.syncing) return {};
    try {
      return { file: await readRecovery(await this.#openDrive()) };
    } catch (problem) {
      return { problem };
    }
  }

  async #adopt({ others, ...adoption }: Adoption): Promise<Unlocking> {
    const { vault } = this.#places!;
    const isDone = await this.#alone(async (storage) => {
      const before = [this.#held, await vault.read().catch(() => undefined)];
      await this.#close();
      if (!(await adoptKey({ storage, vault }, { ...adoption, others: [...others, ...before] })))
        return false;
      await noteOwner(storage, this.#session.account);
      return true;
    }).finally(() => this.follow());
    return isDone ? "unlocked" : "losesCopy";
  }

  // Drive

  /** Joins the store's folder in Drive, if that has the records of this key. */
  #connect(): Promise<void> {
    this.#connecting ??= this.#attachDrive()
      .catch((error) => {
        console.debug("Connecting corvane.next.db failed: ", error);
        this.#drive = undefined;
      })
      .finally(() => {
        this.#connecting = undefined;
      });
    return this.#connecting;
  }

  async #attachDrive(): Promise<void> {
    const [engine, key] = [this.#engine, this.#held];
    if (!engine || !key || !this.#session.syncing || (engine.remote && !engine.needsReconnect)) return;
    const drive = await this.#openDrive();
    const own = await readRecovery(await this.#openStorage());
    if (own && !(await readRecovery(drive))) await publishRecovery(drive, own);
    const isOther = (await readRecovery(drive))?.kid !== (await key.id());
    if (engine !== this.#engine) return;
    this.#keyMismatch = isOther;
    this.#records.notify();
    if (!isOther) await engine.attachRemote(new EncryptedRemoteStorage(drive, await key.cipher));
  }

  // Where things are

  get #session(): NextPlaces["session"] {
    return this.#places!.session;
  }

  async #openStorage(): Promise<SharedStorage> {
    if (this.#storage) return this.#storage;
    const storage = await this.#places!.openStorage();
    storage.listen((paths) => {
      if (paths.includes(recoveryPath) || paths.includes(ownerPath)) void this.follow();
    });
    this.#storage = storage;
    return storage;
  }

  #openDrive(): Promise<RemoteStorage> {
    this.#drive ??= this.#places!.openDrive();
    this.#drive.catch(() => {
      this.#drive = undefined;
    });
    return this.#drive;
  }

  /** Runs while no other tab opens this device's copy or changes its key. */
  async #alone<T>(work: (storage: SharedStorage) => Promise<T>): Promise<T> {
    const storage = await this.#openStorage();
    return withTabLock(`${storage.name}-key`, () => work(storage));
  }
}

function failure(error: unknown): string {
  if (!(error instanceof UnreadableCopyError))
    return `The new layout could not open its storage: ${wordsFor(error)}`;
  return `This device’s copy could not be read with its key. Enter the recovery code to start this device over from Drive. (${error.message})`;
}
