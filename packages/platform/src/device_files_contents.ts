import type { FileEntry, FilesTransaction } from "./device_files_database.ts";

/**
 * What happens to one file: it is written whole, gets further lines, has the pieces in which it grew
 * joined into one text (which reads seven times faster), or goes.
 */
export type FileChange =
  | { readonly path: string; readonly write: string }
  | { readonly path: string; readonly append: readonly string[] }
  | { readonly path: string; readonly join: true }
  | { readonly path: string; readonly remove: true };

type Reading = FilesTransaction<"readonly"> | FilesTransaction<"readwrite">;
type Writing = FilesTransaction<"readwrite">;

/** All keys that begin with `[path]`. */
const piecesOf = (path: string) => IDBKeyRange.bound([path], [path, []]);

/** The file's entry, or nothing when there is no such file. */
export async function entryAt(transaction: Reading, path: string): Promise<FileEntry[]> {
  const entry = await transaction.objectStore("files").get(path);
  return entry ? [entry] : [];
}

/** The files directly inside the folder; "" is the top one. */
export async function entriesIn(transaction: Reading, folder: string): Promise<FileEntry[]> {
  const prefix = folder === "" ? "" : `${folder}/`;
  const range = prefix === "" ? undefined : IDBKeyRange.bound(prefix, `${folder}0`, false, true); // "0" follows "/"
  const entries = await transaction.objectStore("files").getAll(range);
  return entries.filter((entry) => !entry.path.includes("/", prefix.length));
}

export async function textOf(transaction: Reading, { path, pieces }: FileEntry): Promise<string> {
  const [text, later] = await Promise.all([
    transaction.objectStore("texts").get(path),
    pieces > 0 ? transaction.objectStore("pieces").getAll(piecesOf(path)) : [],
  ]);
  return (text ?? "") + later.join("");
}

export async function changeFile(transaction: Writing, change: FileChange, revision: string): Promise<void> {
  const { path } = change;
  if ("append" in change) return append(transaction, path, `${change.append.join("\n")}\n`, revision);
  if ("join" in change) return join(transaction, path, revision);
  const modified = new Date().toISOString();
  if ("write" in change) {
    const { write } = change;
    return put(transaction, { path, size: sizeOf(write), modified, revision, pieces: 0 }, write);
  }
  await Promise.all([
    transaction.objectStore("files").delete(path),
    transaction.objectStore("texts").delete(path),
    transaction.objectStore("pieces").delete(piecesOf(path)),
  ]);
}

async function append(transaction: Writing, path: string, piece: string, revision: string): Promise<void> {
  const files = transaction.objectStore("files");
  const { size, pieces } = (await files.get(path)) ?? { size: 0, pieces: 0 };
  const entry = {
    path,
    size: size + sizeOf(piece),
    modified: new Date().toISOString(),
    revision,
    pieces: pieces + 1,
  };
  await Promise.all([transaction.objectStore("pieces").put(piece, [path, pieces]), files.put(entry, path)]);
}

async function join(transaction: Writing, path: string, revision: string): Promise<void> {
  const before = await transaction.objectStore("files").get(path);
  if (!before || before.pieces === 0) return;
  await put(transaction, { ...before, revision, pieces: 0 }, await textOf(transaction, before));
}

async function put(transaction: Writing, entry: FileEntry, text: string): Promise<void> {
  await Promise.all([
    transaction.objectStore("pieces").delete(piecesOf(entry.path)),
    transaction.objectStore("texts").put(text, entry.path),
    transaction.objectStore("files").put(entry, entry.path),
  ]);
}

const encoder = new TextEncoder();
const sizeOf = (text: string) => encoder.encode(text).length;
