import { type DBSchema, type IDBPDatabase, type IDBPTransaction, openDB } from "idb";
import { DeviceFilesError } from "./device_files_error.ts";

/** What is known of a file without reading it. */
export interface FileEntry {
  readonly path: string;
  /** In bytes, as UTF-8. */
  readonly size: number;
  /** When it was last changed, as ISO-8601 text. */
  readonly modified: string;
  /** Another one after every change, and never the same twice. */
  readonly revision: string;
  /** How many pieces were appended to the text since it was last written whole. */
  readonly pieces: number;
}

/**
 * Three plain stores that can hold any file. The version stays 1 for ever: a newer one could not be
 * opened while a tab with an older build is open, and an older build could never open it again.
 */
interface Schema extends DBSchema {
  files: { key: string; value: FileEntry };
  texts: { key: string; value: string };
  pieces: { key: [path: string, index: number]; value: string };
}

const stores = ["files", "texts", "pieces"] as const;

export type FilesTransaction<M extends IDBTransactionMode> = IDBPTransaction<
  Schema,
  ("files" | "texts" | "pieces")[],
  M
>;

/** Opens the database when it is first needed, and again after the browser has closed it. */
export class FilesDatabase {
  readonly #name: string;
  #opening: Promise<IDBPDatabase<Schema>> | undefined;

  constructor(name: string) {
    this.#name = name;
  }

  /**
   * Runs `work` in one transaction: all of its writes happen or none. It may wait for nothing but
   * the database, or the transaction ends early. What was written is on the disk when this is done.
   */
  async transact<M extends "readonly" | "readwrite", T>(
    mode: M,
    work: (transaction: FilesTransaction<M>) => Promise<T>,
  ): Promise<T> {
    try {
      const transaction = await this.#begin(mode);
      const result = work(transaction).then(
        (value) => {
          end(() => transaction.commit());
          return value;
        },
        (error: unknown) => {
          end(() => transaction.abort());
          throw error;
        },
      );
      return (await Promise.all([result, transaction.done]))[0];
    } catch (error) {
      throw DeviceFilesError.from(error);
    }
  }

  async #begin<M extends "readonly" | "readwrite">(mode: M): Promise<FilesTransaction<M>> {
    const begin = async () => {
      const database = await this.#open();
      return database.transaction([...stores], mode, { durability: "strict" });
    };
    try {
      return await begin();
    } catch (error) {
      if ((error as Error).name !== "InvalidStateError") throw error;
      this.#opening = undefined; // the browser has closed it, as some do with a page in the background
      return begin();
    }
  }

  async close(): Promise<void> {
    const opening = this.#opening;
    this.#opening = undefined;
    (await opening?.catch(() => undefined))?.close();
  }

  #open(): Promise<IDBPDatabase<Schema>> {
    if (!this.#opening) {
      const forget = () => {
        if (this.#opening === opening) this.#opening = undefined;
      };
      const opening = openDB<Schema>(this.#name, 1, {
        upgrade: (database) => {
          for (const store of stores) database.createObjectStore(store);
        },
        blocking: () => void this.close(),
        terminated: forget,
      });
      this.#opening = opening;
      opening.catch(forget);
    }
    return this.#opening;
  }
}

function end(transaction: () => void): void {
  try {
    transaction();
  } catch {
    // It has ended by itself.
  }
}
