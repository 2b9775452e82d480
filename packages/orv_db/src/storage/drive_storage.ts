import { type HttpClient, HttpError, splitPath } from "platform";
import { DriveClient } from "./drive_client.ts";
import type { RemoteStorage, StoredFile } from "./storage.ts";

/** Where Google Drive is. */
export interface DriveSettings {
  readonly googleDriveUrl: string;
  /** The site where a person looks at the files. */
  readonly googleDriveSiteUrl: string;
}

/**
 * The files of a store in a folder of the user's Google Drive. It fails with an `HttpError` that tells
 * Drive's status and reason; nothing is tried again here.
 */
export class GDriveStorage implements RemoteStorage {
  /** Tells this folder from every other, also from a later one of the same name. */
  readonly folderId: string;
  readonly #top: readonly string[];
  readonly #drive: DriveClient;
  readonly #site: string;
  readonly #folders = new Map<string, Promise<readonly string[]>>();
  #lastWrite: Promise<unknown> = Promise.resolve();

  private constructor(drive: DriveClient, site: string, folders: readonly string[]) {
    this.#drive = drive;
    this.#site = site;
    this.#top = folders;
    this.folderId = folders[0]!;
  }

  /** Opens the store's folder, and makes it when there is none. */
  static async create(
    client: HttpClient,
    storeName: string,
    settings: DriveSettings,
  ): Promise<GDriveStorage> {
    const drive = new DriveClient(client, settings.googleDriveUrl);
    return new GDriveStorage(drive, settings.googleDriveSiteUrl, await opened(drive, storeName));
  }

  /** The page that shows the folder. */
  get folderUrl(): string {
    return `${this.#site}/drive/folders/${this.folderId}`;
  }

  readFile(path: string): Promise<string | undefined> {
    return this.#at(path, async ({ files: [file] }) => {
      return file && this.#drive.download(file).catch(undefinedWhenGone);
    });
  }

  /** Sends the whole text without reading what is there. */
  writeFile(path: string, text: string): Promise<void> {
    return this.#serialized(() => this.#write(path, text));
  }

  async appendLines(path: string, lines: readonly string[]): Promise<void> {
    if (lines.length === 0) return;
    const added = lines.map((line) => `${line}\n`).join("");
    await this.#serialized(async () => this.#write(path, ((await this.readFile(path)) ?? "") + added));
  }

  deleteFile(path: string): Promise<void> {
    return this.#serialized(() =>
      this.#at(path, async ({ files }) => {
        for (const file of files) await this.#drive.delete(file).catch(undefinedWhenGone);
      }),
    );
  }

  /** Folders are listed, too; they have no size. */
  async listFiles(folder: string): Promise<StoredFile[]> {
    return this.#inFolders(foldersOf(folder), async (ids) => {
      return (await this.#drive.list(ids)).map(({ name, size, modifiedTime }) => {
        return { name, size: size === undefined ? undefined : Number(size), modified: modifiedTime };
      });
    });
  }

  #write(path: string, text: string): Promise<void> {
    return this.#at(path, async ({ folders, name, files: [file] }) => {
      if (file) await this.#drive.replaceContent(file, text);
      else await this.#drive.createFile(name, folders[0]!, text);
    });
  }

  async #at<T>(path: string, work: (place: Place) => Promise<T>): Promise<T> {
    const { folders: names, name } = splitPath(path);
    return this.#inFolders(names, async (folders) =>
      work({ folders, name, files: await this.#drive.findFiles(name, folders) }),
    );
  }

  async #inFolders<T>(
    names: readonly string[],
    work: (folders: readonly string[]) => Promise<T>,
  ): Promise<T> {
    try {
      return await work(await this.#find(names));
    } catch (error) {
      // Somebody has deleted a folder whose id is remembered: the next try makes it again.
      if (error instanceof HttpError && error.status === 404) this.#folders.clear();
      throw error;
    }
  }

  /** The ids of the folder. A missing one is made, once, however many ask at the same time. */
  #find(names: readonly string[]): Promise<readonly string[]> {
    if (names.length === 0) return Promise.resolve(this.#top);
    const path = names.join("/");
    const known = this.#folders.get(path);
    if (known) return known;
    const found = this.#find(names.slice(0, -1)).then((above) => opened(this.#drive, names.at(-1)!, above));
    this.#folders.set(path, found);
    found.catch(() => this.#folders.delete(path));
    return found;
  }

  /** Runs after all writes that were asked for before, whether or not they succeeded. */
  #serialized<T>(write: () => Promise<T>): Promise<T> {
    const done = this.#lastWrite.then(write);
    this.#lastWrite = done.catch(() => {});
    return done;
  }
}

/**
 * The ids of a folder; it is made when there is none. There are several when two devices made it at the same
 * time, or when one came back from the trash: each may hold what nobody else has. All of them are read, and
 * what is new goes into the oldest.
 */
async function opened(
  drive: DriveClient,
  name: string,
  above?: readonly string[],
): Promise<readonly string[]> {
  const found = await drive.findFolders(name, above);
  return found.length > 0 ? found : [await drive.createFolder(name, above?.[0])];
}

interface Place {
  readonly folders: readonly string[];
  readonly name: string;
  /** The ids of the files of that name; the first one is the one that counts. */
  readonly files: readonly string[];
}

/** Somebody has deleted the file between the question for its id and this one. */
function undefinedWhenGone(error: unknown): undefined {
  if (!(error instanceof HttpError && error.status === 404)) throw error;
}

function foldersOf(folder: string): readonly string[] {
  if (folder === "") return [];
  const { folders, name } = splitPath(folder);
  return [...folders, name];
}
