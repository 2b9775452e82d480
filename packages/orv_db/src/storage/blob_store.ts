import { type FileChange, readBase64, withTabLock, wordsFor, writeBase64 } from "platform";
import { InTurn } from "../in_turn.ts";
import type { StoreFiles } from "../store_files.ts";
import { LooseBlobs } from "./loose_blobs.ts";
import type { SharedStorage, Storage } from "./storage.ts";

/** The list of contents that the remote folder doesn't have yet. */
export const pendingFile = "blobs/pending.json";

/** Where contents lie; only those in this folder are sent again when the remote folder is another one. */
const folder = "receipts";

/** A content could be kept neither on the device nor in the remote folder. */
export class BlobWriteException extends Error {
  override readonly name = "BlobWriteException";
  readonly path: string;

  constructor(path: string, cause: unknown) {
    super(`Could not store ${path}: ${wordsFor(cause)}`, { cause });
    this.path = path;
  }
}

/**
 * Contents that are too big for a record, such as receipts: as base64 text on the device and in the remote
 * folder. What couldn't be sent stands in a list that all tabs share, and is sent later.
 */
export class BlobStore {
  readonly #storage: SharedStorage;
  readonly #files: StoreFiles;
  readonly #remote: () => Storage | undefined;
  /** Whatever reads or changes the list runs in turn, so that nothing is forgotten in this tab either. */
  readonly #inTurn = new InTurn().run;
  #pending: readonly string[] = [];
  /** Why the last sending failed; undefined after one that succeeded. */
  failure: unknown;
  readonly loose: LooseBlobs;

  constructor(storage: SharedStorage, files: StoreFiles, remote: () => Storage | undefined) {
    this.#storage = storage;
    this.#files = files;
    this.#remote = remote;
    this.loose = new LooseBlobs(files, (path) => this.delete(path));
  }

  /** The contents that are on this device only. */
  get pending(): readonly string[] {
    return this.#pending;
  }

  get pendingCount(): number {
    return this.#pending.length;
  }

  /** Fails with a `BlobWriteException` only when neither place took it. */
  async write(path: string, bytes: Uint8Array): Promise<void> {
    const text = writeBase64(bytes);
    try {
      // In one change with the list, so that a tab that dies now leaves no content behind.
      await this.#changePending((pending) => [...pending, path], [{ path, write: text }]);
    } catch (failure) {
      if (this.#files.end) throw failure;
      if (await this.#send(path, text)) return;
      throw new BlobWriteException(path, failure);
    }
    await this.pushPending();
  }

  /** Undefined when there is no such content, or none that can be read. */
  async read(path: string): Promise<Uint8Array | undefined> {
    const here = await this.#storage.readFile(path);
    if (here !== undefined) return bytesOf(here);
    const text = await this.#remote()
      ?.readFile(path)
      .catch(() => undefined);
    if (text === undefined) return undefined;
    await this.#files.change([{ path, write: text }]).catch(() => {}); // only so that it need not be fetched again
    return bytesOf(text);
  }

  async delete(path: string): Promise<void> {
    await this.#changePending(without(path), [{ path, remove: true }]);
    await this.#alone(async () => {
      await this.#remote()
        ?.deleteFile(path)
        .catch((error) => console.debug(`Could not remove ${path} from the remote folder: `, error));
    });
  }

  /** Sends what has not been sent yet, until something fails. */
  async pushPending(): Promise<void> {
    try {
      await this.#alone(async () => {
        while (this.#remote()) if (!(await this.#sendNext())) return;
      });
    } catch (error) {
      console.debug("Sending receipts failed: ", error);
    }
  }

  /** All contents on this device have to be sent, though they may have been before. */
  async sendAgain(): Promise<void> {
    const here = (await this.#storage.listFiles(folder)).map((file) => `${folder}/${file.name}`);
    if (here.length > 0) await this.#changePending((pending) => [...pending, ...here]);
  }

  /** Learns what is pending, also through other tabs. */
  readPending(): Promise<void> {
    return this.withPending(async () => {});
  }

  /** Learns what is pending, and nothing newer before `work` is done. */
  withPending<T>(work: () => Promise<T>): Promise<T> {
    return this.#inTurn(async () => {
      await this.#readPending();
      return work();
    });
  }

  async #readPending(): Promise<void> {
    const text = (await this.#files.news([pendingFile])).get(pendingFile);
    if (text !== undefined) this.#pending = pathsIn(text);
  }

  async #sendNext(): Promise<boolean> {
    await this.readPending();
    const path = this.#pending[0];
    if (path === undefined) return false;
    const text = await this.#storage.readFile(path);
    if (text !== undefined && !(await this.#send(path, text))) return false;
    // Written anew meanwhile, it has to go once more.
    await this.#changePending(async (pending) => {
      return (await this.#storage.readFile(path)) === text ? without(path)(pending) : pending;
    });
    return true;
  }

  async #send(path: string, text: string): Promise<boolean> {
    const remote = this.#remote();
    if (!remote) return false;
    try {
      await remote.writeFile(path, text);
      this.failure = undefined;
      return true;
    } catch (error) {
      this.failure = error;
      console.debug(`Could not send ${path}; it is sent later: `, error);
      return false;
    }
  }

  /** Two tabs that send one content at the same time would make two files of it. */
  #alone(work: () => Promise<void>): Promise<void> {
    return withTabLock(`${this.#storage.name} blobs`, work);
  }

  #changePending(
    change: (pending: readonly string[]) => readonly string[] | Promise<readonly string[]>,
    others: readonly FileChange[] = [],
  ): Promise<void> {
    return this.#inTurn(async () => {
      for (;;) {
        await this.#readPending();
        const pending = [...new Set(await change(this.#pending))];
        const list = { path: pendingFile, write: JSON.stringify(pending) };
        if (!(await this.#files.change([...others, list], [pendingFile]))) continue;
        this.#pending = pending;
        return;
      }
    });
  }
}

const without = (path: string) => (pending: readonly string[]) => pending.filter((other) => other !== path);

function pathsIn(list: string): string[] {
  try {
    const paths: unknown = JSON.parse(list);
    return Array.isArray(paths) ? paths.filter((path) => typeof path === "string") : [];
  } catch {
    return [];
  }
}

function bytesOf(base64: string): Uint8Array | undefined {
  try {
    return readBase64(base64);
  } catch {
    return undefined;
  }
}
