import type { FileChange, FileEntry } from "platform";
import { deviceFile } from "./lease/device_file.ts";
import type { SharedStorage } from "./storage/storage.ts";
import { StoreClosedError, type StoreEnd } from "./store_closed_error.ts";

/**
 * The files of a store as one engine sees them. It remembers in which revision it has read each of them,
 * so that it reads only what is new and never overwrites what it hasn't seen. It ends for good when the
 * engine is disposed of, and when another tab has removed the store: the file that names the device is
 * then gone or another one, and no change goes through without it.
 */
export class StoreFiles {
  readonly #storage: SharedStorage;
  readonly #known = new Map<string, string>();
  /** The revision in which each file was last listed or written here. */
  readonly #seen = new Map<string, string>();
  /** The revision of the file that names the device; null before the first look. */
  #device: string | undefined | null = null;
  #end: StoreEnd | undefined;

  constructor(storage: SharedStorage) {
    this.#storage = storage;
  }

  /** Why nothing can be read or written any more. */
  get end(): StoreEnd | undefined {
    return this.#end;
  }

  close(end: StoreEnd): void {
    this.#end ??= end;
  }

  /**
   * The texts that this engine doesn't know yet, all as they are at one moment; a path that ends in "/"
   * stands for a folder. `choose` may leave some of the new files for later, and sees the others, too.
   */
  async news(
    paths: readonly string[],
    choose: (news: readonly FileEntry[], all: readonly FileEntry[]) => readonly FileEntry[] = (news) => news,
  ): Promise<ReadonlyMap<string, string>> {
    this.#check();
    const view = await this.#storage.view([deviceFile, ...paths], (files) => {
      const device = files.find((file) => file.path === deviceFile)?.revision;
      if (this.#device === null) this.#device = device;
      if (this.#device !== device) this.close("replaced");
      if (this.#end) return [];
      const others = files.filter((file) => file.path !== deviceFile);
      for (const { path, revision } of others) this.#seen.set(path, revision);
      for (const path of paths) if (!others.some((file) => file.path === path)) this.#known.delete(path);
      return choose(
        others.filter((file) => file.revision !== this.#known.get(file.path)),
        others,
      );
    });
    this.#check();
    for (const [path, { revision }] of view) this.#known.set(path, revision);
    return new Map([...view].map(([path, { text }]) => [path, text]));
  }

  /**
   * Makes all changes or none. None when another tab has changed one of the `shared` files since they were
   * read here: the answer is then false, and the caller reads the news and starts again.
   */
  async change(changes: readonly FileChange[], shared: readonly string[] = []): Promise<boolean> {
    this.#check();
    const given = Object.fromEntries(shared.map((path) => [path, this.#known.get(path)]));
    const device = this.#device ?? undefined;
    const revision = await this.#storage.change(changes, { ...given, [deviceFile]: device });
    if (revision === undefined) {
      if (shared.length === 0) this.close("replaced");
      this.#check();
      return false;
    }
    for (const change of changes) {
      this.#seen.set(change.path, revision);
      if ("remove" in change) this.#known.delete(change.path);
      else this.#known.set(change.path, revision);
    }
    return true;
  }

  /**
   * Removes the store from the device, and answers whether it did: not when another tab has changed a file
   * that `counts` since it was last looked at here.
   */
  async clear(counts: (path: string) => unknown): Promise<boolean> {
    this.#check();
    const isDone = await this.#storage.clear((files) =>
      files.every(({ path, revision }) => !counts(path) || revision === this.#seen.get(path)),
    );
    if (isDone) this.close("disposed");
    return isDone;
  }

  #check(): void {
    if (this.#end) throw new StoreClosedError(this.#end);
  }
}
