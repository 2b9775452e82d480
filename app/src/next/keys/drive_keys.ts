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

  /** The file that a code can open. It fails when there is one that is damaged. */
  async soundRecovery(): Promise<RecoveryFile | undefined> {
    const file = await this.recovery();
    if (file || !(await this.hasKey())) return file;
    throw new Error(
      "The file with your sealed key in Google Drive is damaged. Open Corvane on a device that still has your data: that mends it.",
    );
  }

  /** Puts a device's file into Drive where there is none, or one of the same key that isn't as its code proves it. */
  async mend(own: RecoveryFile): Promise<void> {
    const file = await this.recovery();
    const isDamaged = own.isProven && file?.kid === own.kid && file.box !== own.box;
    if (!file || isDamaged) await this.write(own);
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
