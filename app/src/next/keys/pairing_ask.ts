import type { Storage } from "orv_db";
import { readJsonObject, writeBase64 } from "platform";
import { DataKey } from "../crypto/index.ts";
import { type KeyPair, newKeyPair } from "../crypto/key_pair.ts";
import { openWith } from "../crypto/sealed_message.ts";
import type { Visit } from "./device_copy.ts";
import {
  type Answer,
  type Ask,
  codeOf,
  digestOf,
  isSecret,
  newSecret,
  pairingFiles,
} from "./pairing_protocol.ts";

/** Pairing has come to an end that no waiting mends; the message is for the user. */
export class PairingError extends Error {
  override readonly name = "PairingError";
}

/** One try of this device to get the key from another one. */
export class PairingAsk {
  readonly #id: string;
  readonly #pair: KeyPair;
  readonly #secret = newSecret();
  #answer: Answer | undefined;
  #code: string | undefined;
  #isConfirmed = false;
  #isSecretTold = false;

  /** For whom the key is. */
  readonly visit: Visit;

  private constructor(pair: KeyPair, visit: Visit) {
    this.#pair = pair;
    this.visit = visit;
    this.#id = `${visit.device}-${crypto.randomUUID()}`;
  }

  static async create(visit: Visit): Promise<PairingAsk> {
    return new PairingAsk(await newKeyPair(), visit);
  }

  /** The digits to compare, once another device has answered. */
  get code(): string | undefined {
    return this.#code;
  }

  /** The user has seen the same digits on the other device. */
  get isConfirmed(): boolean {
    return this.#isConfirmed;
  }

  confirm(): void {
    this.#isConfirmed = true;
  }

  get #pub(): string {
    return writeBase64(this.#pair.publicKey, "base64url");
  }

  /** Takes the place of whatever the device has asked before: a page that was loaded anew knows nothing of it. */
  async send(drive: Storage, device: string): Promise<void> {
    for (const { name } of await drive.listFiles("keys"))
      if (name.includes(`-${this.visit.device}-`)) await drive.deleteFile(`keys/${name}`);
    const digest = await digestOf(this.#pub, this.#secret);
    const ask: Ask = { v: 1, device, pub: this.#pub, digest, at: new Date().toISOString() };
    await drive.writeFile(pairingFiles.ask(this.#id), JSON.stringify(ask));
  }

  /**
   * Looks for what comes next. Gives the key when it has arrived and the user has confirmed the digits; fails when it
   * is another one than they stand for.
   */
  async look(drive: Storage): Promise<DataKey | undefined> {
    this.#answer ??= await this.#readAnswer(drive);
    if (!this.#answer) return undefined;
    this.#code ??= await codeOf(this.#pub, this.#secret, this.#answer);
    if (!this.#isSecretTold) await this.#tellSecret(drive);
    if (!this.#isConfirmed) return undefined;
    const grant = readJsonObject(await drive.readFile(pairingFiles.grant(this.#id)));
    if (!grant) return undefined;
    const bytes = await openWith(this.#pair, grant, "pairing");
    const key = bytes?.length === 32 ? new DataKey(bytes) : undefined;
    if ((await key?.id()) === this.#answer.kid) return key;
    throw new PairingError("What came from the other device is not its key. Ask again.");
  }

  /** Only the first answer counts: after it the secret is known. */
  async #readAnswer(drive: Storage): Promise<Answer | undefined> {
    const answer = readJsonObject(await drive.readFile(pairingFiles.answer(this.#id)));
    if (!isSecret(answer?.secret) || typeof answer?.kid !== "string") return undefined;
    return { v: 1, secret: answer.secret, kid: answer.kid };
  }

  async #tellSecret(drive: Storage): Promise<void> {
    await drive.writeFile(pairingFiles.secret(this.#id), JSON.stringify({ v: 1, secret: this.#secret }));
    this.#isSecretTold = true;
  }

  /** Whatever became of it, its files are of no more use. */
  async remove(drive: Storage): Promise<void> {
    for (const path of Object.values(pairingFiles)) await drive.deleteFile(path(this.#id));
  }
}
