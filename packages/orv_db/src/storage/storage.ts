import type { ChooseFiles, FileChange, FileEntry, FilesView, Revisions } from "platform";

/** One entry of a folder's listing. */
export interface StoredFile {
  /** The file's name without its folder. */
  readonly name: string;
  readonly size?: number;
  /** When it was last changed, as ISO-8601 text. */
  readonly modified?: string;
}

/**
 * The files of a store, on the device or far away. Paths are relative, with "/" between folders.
 * A missing file reads as undefined, and deleting it is no error. Writes run one at a time, in the
 * order in which they were asked for.
 */
export interface Storage {
  readFile(path: string): Promise<string | undefined>;
  writeFile(path: string, text: string): Promise<unknown>;
  /** Adds each line and a line feed; no lines change nothing. */
  appendLines(path: string, lines: readonly string[]): Promise<void>;
  deleteFile(path: string): Promise<void>;
  /** The files directly inside the folder, in no particular order; none when it doesn't exist. */
  listFiles(folder: string): Promise<StoredFile[]>;
}

/** Files far away, through which devices meet. */
export interface RemoteStorage extends Storage {
  /** Tells this folder from every other, also from a later one of the same name. */
  readonly folderId: string;
  /** The page that shows the folder to people, where there is one. */
  readonly folderUrl?: string | undefined;
  /** Answers with how the listing tells the file from now on. */
  writeFile(path: string, text: string): Promise<StoredFile>;
}

/**
 * The files of a store on this device. All open tabs share them, so whatever two tabs may write is read
 * with its revision, worked on, and written by one change that names this revision.
 */
export interface SharedStorage extends Storage {
  /** The store's name; locks and messages between tabs go by it. */
  readonly name: string;
  /**
   * Several files as they are at one moment; a path that ends in "/" stands for all files of a folder.
   * With `choose` only those that it picks are read.
   */
  view(paths: readonly string[], choose?: ChooseFiles): Promise<FilesView>;
  /**
   * Makes all changes or none, and answers with the revision that the files have now; undefined when a
   * file in `given` is no longer as it was read, and nothing was changed.
   */
  change(changes: readonly FileChange[], given?: Revisions): Promise<string | undefined>;
  /**
   * Removes every file, if `mayGo` agrees, and answers whether it did. `mayGo` sees all files as they are at
   * that moment, and has to answer at once.
   */
  clear(mayGo?: (files: readonly FileEntry[]) => boolean): Promise<boolean>;
  /** Tells the paths that another tab has changed, until the returned function is called. */
  listen(listener: (paths: readonly string[]) => void): () => void;
}
