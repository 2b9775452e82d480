import { changeFile, entriesIn, type FileChange, textOf } from "./device_files_contents.ts";
import { type FileEntry, FilesDatabase } from "./device_files_database.ts";
import { splitPath } from "./file_path.ts";

/** A file as it was at the moment of reading. */
interface ReadFile {
  readonly text: string;
  /** Another one after every change of the file. */
  readonly revision: string;
}

/** Files by path, all as they were at one moment; a missing file has no entry. */
export type FilesView = ReadonlyMap<string, ReadFile>;

export type ChooseFiles = (files: readonly FileEntry[]) => readonly FileEntry[];

/** The revision that each file must still have; undefined for a file that must be missing. */
export type Revisions = { readonly [path: string]: string | undefined };

/** For how many milliseconds the news from other tabs are gathered. */
const together = 40;

/**
 * Text files that outlive the tab, under paths such as "ops/a.0.jsonl"; one instance is one folder
 * on the device. A file that grows is kept in pieces until it is written whole, so that a line costs
 * a line. Writes happen in the order in which they were asked for, whole or not at all, and are on
 * the disk when the promise is kept. Fails with a `DeviceFilesError`.
 */
export class DeviceFiles {
  readonly #database: FilesDatabase;
  readonly #channel: BroadcastChannel;

  constructor(name: string) {
    this.#database = new FilesDatabase(name);
    this.#channel = new BroadcastChannel(`files of ${name}`);
  }

  async read(path: string): Promise<string | undefined> {
    return (await this.view([path])).get(path)?.text;
  }

  async write(path: string, text: string): Promise<void> {
    await this.change([{ path, write: text }]);
  }

  /** Adds each line and a line feed. */
  async append(path: string, lines: readonly string[]): Promise<void> {
    await this.change([{ path, append: lines }]);
  }

  async delete(path: string): Promise<void> {
    await this.change([{ path, remove: true }]);
  }

  /** What lies directly inside the folder; "" is the top one. */
  list(folder: string): Promise<FileEntry[]> {
    return this.#database.transact("readonly", (transaction) => entriesIn(transaction, folder));
  }

  /**
   * Several files as they are at one moment; a path that ends in "/" stands for all files of a folder.
   * With `choose` only those that it picks are read. It sees all of them as they are at that moment, and
   * has to answer at once.
   */
  view(paths: readonly string[], choose: ChooseFiles = (files) => files): Promise<FilesView> {
    return this.#database.transact("readonly", async (transaction) => {
      const found = await Promise.all(
        paths.map(async (path) =>
          path.endsWith("/")
            ? entriesIn(transaction, path.slice(0, -1))
            : ((await transaction.objectStore("files").get(path)) ?? []),
        ),
      );
      const read = async (entry: FileEntry): Promise<[string, ReadFile]> => {
        return [entry.path, { text: await textOf(transaction, entry), revision: entry.revision }];
      };
      return new Map(await Promise.all(choose(found.flat()).map(read)));
    });
  }

  /**
   * Makes all changes or none, and answers with the revision that the files have now. With `given`, only
   * if every file named there is still as it was read; else the answer is undefined. There can be one
   * change for each file.
   */
  async change(changes: readonly FileChange[], given: Revisions = {}): Promise<string | undefined> {
    const real = changes.filter((change) => !("append" in change) || change.append.length > 0);
    const paths = real.map((change) => change.path);
    paths.forEach(splitPath);
    if (new Set(paths).size < paths.length) throw new RangeError("Two changes for one file");
    const revision = crypto.randomUUID();
    const done = await this.#database.transact("readwrite", async (transaction) => {
      const growing = real.filter((change) => "append" in change || "join" in change);
      const needed = new Set([...Object.keys(given), ...growing.map((change) => change.path)]);
      const entries = new Map<string, FileEntry | undefined>();
      const learn = async (path: string) => {
        entries.set(path, await transaction.objectStore("files").get(path));
      };
      await Promise.all([...needed].map(learn));
      if (Object.entries(given).some(([path, asRead]) => entries.get(path)?.revision !== asRead))
        return false;
      await Promise.all(
        real.map((change) => changeFile(transaction, change, entries.get(change.path), revision)),
      );
      return true;
    });
    if (done && real.length > 0) this.#announce(paths);
    return done ? revision : undefined;
  }

  /**
   * Removes every file, if `mayGo` agrees, and answers whether it did. `mayGo` sees all files as they are at
   * that moment, and has to answer at once.
   */
  async clear(mayGo: (files: readonly FileEntry[]) => boolean = () => true): Promise<boolean> {
    const paths = await this.#database.transact("readwrite", async (transaction) => {
      const all = await transaction.objectStore("files").getAll();
      if (!mayGo(all)) return undefined;
      await Promise.all(
        [...transaction.objectStoreNames].map((name) => transaction.objectStore(name).clear()),
      );
      return all.map((file) => file.path);
    });
    if (paths) this.#announce(paths);
    return paths !== undefined;
  }

  /**
   * Tells the paths that another tab has changed, until the returned function is called. Many changes in a
   * row are told together, so that reading them doesn't slow the tab that makes them.
   */
  listen(listener: (paths: readonly string[]) => void): () => void {
    let heard: ReturnType<typeof setTimeout> | undefined;
    const paths = new Set<string>();
    const hear = (event: MessageEvent<readonly string[]>) => {
      for (const path of event.data) paths.add(path);
      heard ??= setTimeout(() => {
        const all = [...paths];
        paths.clear();
        heard = undefined;
        listener(all);
      }, together);
    };
    this.#channel.addEventListener("message", hear);
    return () => {
      clearTimeout(heard);
      this.#channel.removeEventListener("message", hear);
    };
  }

  /** Lets go of the database; whatever is called afterwards opens it again, but tells no other tab. */
  async close(): Promise<void> {
    this.#channel.close();
    await this.#database.close();
  }

  #announce(paths: readonly string[]): void {
    try {
      this.#channel.postMessage(paths);
    } catch {
      // Closed meanwhile; the files are written all the same.
    }
  }
}
