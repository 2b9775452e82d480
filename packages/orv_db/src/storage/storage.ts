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
  writeFile(path: string, text: string): Promise<void>;
  /** Adds each line and a line feed; no lines change nothing. */
  appendLines(path: string, lines: readonly string[]): Promise<void>;
  deleteFile(path: string): Promise<void>;
  /** The files directly inside the folder, in no particular order; none when it doesn't exist. */
  listFiles(folder: string): Promise<StoredFile[]>;
}
