import type { RemoteStorage, StoredFile } from "orv_db";
import type { RecoveryFile } from "../crypto/index.ts";
import { readRecovery, recoveryPath } from "./key_files.ts";

/** The sealed store's folder in Drive, with the key files in it. */
export class DriveKeys {
  readonly #openFolder: () => Promise<RemoteStorage>;
  #folder: Promise<RemoteStorage> | undefined;

  constructor(openFolder: () => Promise<RemoteStorage>) {
    this.#openFolder = openFolder;
  }

  /** Kept until something goes wrong with it, or somebody else signs in. */
  folder(): Promise<RemoteStorage> {
    if (!this.#folder) {
      const opening = this.#openFolder();
      this.#folder = opening;
      opening.catch(() => opening === this.#folder && this.forget());
    }
    return this.#folder;
  }

  forget(): void {
    this.#folder = undefined;
  }

  /** Whether somebody has made a key, even if its file is damaged. */
  async hasKey(): Promise<boolean> {
    return (await (await this.folder()).readFile(recoveryPath)) !== undefined;
  }

  async recovery(): Promise<RecoveryFile | undefined> {
    return readRecovery(await this.folder());
  }

  /**
   * Puts the file into Drive if there is none that can be read, and answers whether it is the one that counts. Drive
   * can't do both at once, and another device may be doing the same.
   */
  async publish(file: RecoveryFile): Promise<boolean> {
    const [folder, text] = [await this.folder(), JSON.stringify(file)];
    if (!(await readRecovery(folder))) await folder.writeFile(recoveryPath, text);
    return (await folder.readFile(recoveryPath)) === text;
  }

  async list(): Promise<readonly StoredFile[]> {
    return (await this.folder()).listFiles("keys");
  }
}
