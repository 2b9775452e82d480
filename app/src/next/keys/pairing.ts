import type { RemoteStorage, StoredFile } from "orv_db";
import type { DataKey } from "../crypto/index.ts";
import type { Visit } from "./device_copy.ts";
import { deviceName } from "./device_name.ts";
import { PairingAsk, PairingError } from "./pairing_ask.ts";
import { pairingFiles } from "./pairing_protocol.ts";
import { type PairingRequest, PairingRequests, tidyPairingFiles } from "./pairing_requests.ts";

/** What pairing needs of the store's key. */
interface Keys {
  /** The key that this device has. */
  readonly held: DataKey | undefined;
  folder(): Promise<RemoteStorage>;
  /** Takes over a key that has come from another device. Fails with a `PairingError` when that can't be. */
  adopt(key: DataKey, visit: Visit): Promise<void>;
  visit(): Promise<Visit>;
  /** Something here has changed. */
  onChange(): void;
}

/** How this tab takes part in pairing: it asks while it has no key, and answers while it has one. */
export class Pairing {
  readonly #keys: Keys;
  #ask: PairingAsk | undefined;
  #requests = new PairingRequests();
  #problem: string | undefined;
  #looking: Promise<void> = Promise.resolve();

  constructor(keys: Keys) {
    this.#keys = keys;
  }

  /** What this device has asked. */
  get ask(): PairingAsk | undefined {
    return this.#ask;
  }

  /** Why the last ask has come to nothing, in words for the user. */
  get problem(): string | undefined {
    return this.#problem;
  }

  /** The devices that ask this one. */
  get requests(): readonly PairingRequest[] {
    return this.#requests.list;
  }

  /** Whether another device may answer at any moment. */
  get isWaiting(): boolean {
    return this.#ask !== undefined || this.#requests.isWaiting;
  }

  forget(): void {
    this.#ask = undefined;
    this.#problem = undefined;
    this.#requests = new PairingRequests();
  }

  // The device that has no key

  async askToPair(): Promise<void> {
    const ask = await PairingAsk.create(await this.#keys.visit());
    await ask.send(await this.#keys.folder(), deviceName());
    this.#problem = undefined;
    this.#ask = ask;
    this.#keys.onChange();
  }

  /** The user has found the same digits on the other device. */
  async confirmCode(): Promise<void> {
    this.#ask?.confirm();
    this.#keys.onChange();
    await this.lookForKey();
  }

  async cancelAsk(problem?: string): Promise<void> {
    const ask = this.#ask;
    this.#ask = undefined;
    this.#problem = problem;
    this.#keys.onChange();
    await this.#inPassing(async (folder) => ask?.remove(folder));
  }

  lookForKey(): Promise<void> {
    return this.#inTurn(() => this.#lookForKey());
  }

  async #lookForKey(): Promise<void> {
    const ask = this.#ask;
    if (!ask) return;
    const { code } = ask;
    try {
      const key = await ask.look(await this.#keys.folder());
      if (ask !== this.#ask) return;
      if (key) {
        await this.#keys.adopt(key, ask.visit);
        await this.cancelAsk();
      } else if (ask.code !== code) {
        this.#keys.onChange();
      }
    } catch (error) {
      if (!(error instanceof PairingError)) throw error;
      await this.cancelAsk(error.message);
    }
  }

  // The device that has it

  /** `files` are those of the folder of keys. */
  lookForRequests(files: readonly StoredFile[]): Promise<void> {
    return this.#inTurn(async () => {
      if (this.#ask) await this.cancelAsk(); // the key has come by another way
      const folder = await this.#keys.folder();
      if (await this.#requests.look(folder, files)) this.#keys.onChange();
      await tidyPairingFiles(folder, files);
    });
  }

  async answer(request: PairingRequest): Promise<void> {
    await this.#withKey((folder, key) => this.#requests.answer(request, folder, key));
  }

  async approve(request: PairingRequest): Promise<void> {
    await this.#withKey((folder, key) => this.#requests.approve(request, folder, key));
  }

  dismiss(request: PairingRequest): void {
    this.#requests.dismiss(request);
    this.#keys.onChange();
  }

  async deny(request: PairingRequest): Promise<void> {
    this.dismiss(request);
    await this.#inPassing((folder) => folder.deleteFile(pairingFiles.ask(request.id)));
  }

  /** One look after the other: none may read again what another one is reading, nor take over a key twice. */
  #inTurn(look: () => Promise<void>): Promise<void> {
    const looked = this.#looking.then(look);
    this.#looking = looked.catch(() => {});
    return looked;
  }

  async #withKey(work: (folder: RemoteStorage, key: DataKey) => Promise<void>): Promise<void> {
    const key = this.#keys.held;
    if (!key) return;
    try {
      await work(await this.#keys.folder(), key);
    } finally {
      this.#keys.onChange();
    }
  }

  /** What is left behind in Drive does no harm. */
  async #inPassing(work: (folder: RemoteStorage) => Promise<void>): Promise<void> {
    try {
      await work(await this.#keys.folder());
    } catch (error) {
      console.debug("Removing corvane.next.db keys failed: ", error);
    }
  }
}
