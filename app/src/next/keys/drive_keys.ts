import type { RemoteStorage, StoredFile } from "orv_db";
import { isBox, type RecoveryFile } from "../crypto/index.ts";
import { readRecovery, recoveryPath } from "./key_files.ts";

/** The sealed store's folder in Drive, with the key files in it. */
export class DriveKeys {
  readonly #openFolder: () => Promise<RemoteStorage>;
  #folder: Promise<RemoteStorage> | undefined;
  /** The page that shows the folder to people, once it is known. */
  folderUrl: string | undefined;

  constructor(openFolder: () => Promise<RemoteStorage>) {
    this.#openFolder = openFolder;
  }

  /** Kept until something goes wrong with it, or somebody else signs in. */
  folder(): Promise<RemoteStorage> {
    if (!this.#folder) {
      const opening = this.#openFolder();
      this.#folder = opening;
      opening.then(
        ({ folderUrl }) => {
          this.folderUrl = folderUrl;
        },
        () => opening === this.#folder && this.forget(),
      );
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

  /** Undefined when there is none that a code could open. */
  async recovery(): Promise<RecoveryFile | undefined> {
    const file = await readRecovery(await this.folder());
    return file && isBox(file.box) ? file : undefined;
  }

  async write(file: RecoveryFile): Promise<void> {
    await (await this.folder()).writeFile(recoveryPath, textOf(file));
  }

  /**
   * Puts the file into Drive if there is none that can be read, and answers whether it is the one that counts. Drive
   * can't do both at once, and another device may be doing the same.
   */
  async publish(file: RecoveryFile): Promise<boolean> {
    if (!(await this.recovery())) await this.write(file);
    return (await (await this.folder()).readFile(recoveryPath)) === textOf(file);
  }

  async list(): Promise<readonly StoredFile[]> {
    return (await this.folder()).listFiles("keys");
  }
}

const textOf = ({ v, kid, box }: RecoveryFile) => JSON.stringify({ v, kid, box });
