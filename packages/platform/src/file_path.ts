/** A relative path taken apart. */
export interface FilePath {
  readonly folders: readonly string[];
  readonly name: string;
}

/**
 * Takes a relative path such as "ops/a.0.jsonl" apart. Refuses a part that is empty, "." or "..",
 * so that no name that came from outside can lead elsewhere.
 */
export function splitPath(path: string): FilePath {
  const parts = path.split("/");
  if (parts.some((part) => part === "" || part === "." || part === "..")) {
    throw new RangeError(`Not a file's path: "${path}"`);
  }
  return { folders: parts.slice(0, -1), name: parts[parts.length - 1]! };
}
