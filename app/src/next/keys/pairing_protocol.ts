import { readBase64, writeBase64 } from "platform";
import { pairingCode, sha256 } from "../crypto/pairing_code.ts";

/**
 * How a device gets the key from another one that has it, through files in a Drive folder that others may be able to
 * write to. It is what Bluetooth calls numeric comparison: nobody between the two can choose anything that decides the
 * digits once they know what they would have to fit, so equal digits mean that both have seen the same.
 *
 * 1. The asking device makes a key pair and a secret for this ask alone. It shows the public key, and a digest that
 *    binds it to the secret.
 * 2. The answering device gives a secret of its own, and the id of the key that it would hand on.
 * 3. The asking device tells its secret, which has to fit the digest.
 * 4. Both show the digits of all this. The user confirms on both; then the key comes, sealed for the asking device.
 *
 * It holds only if every ask has a new key, secret and file name and gets one answer, and if nobody reads again what
 * they have read.
 */
export const pairingFiles = {
  ask: (id: string) => `keys/ask-${id}.json`,
  answer: (id: string) => `keys/answer-${id}.json`,
  secret: (id: string) => `keys/secret-${id}.json`,
  grant: (id: string) => `keys/grant-${id}.json`,
} as const;

export interface Ask {
  readonly v: 1;
  /** What the asking device is, for people. */
  readonly device: string;
  readonly pub: string;
  readonly digest: string;
  readonly at: string;
}

export interface Answer {
  readonly v: 1;
  readonly secret: string;
  /** The id of the data key. */
  readonly kid: string;
}

/** Binds the public key to a secret that nobody knows yet. */
export async function digestOf(pub: string, secret: string): Promise<string> {
  return writeBase64(await sha256(readBase64(pub), readBase64(secret)), "base64url");
}

export function codeOf(pub: string, secret: string, answer: Answer): Promise<string> {
  return pairingCode(
    readBase64(pub),
    readBase64(secret),
    readBase64(answer.secret),
    new TextEncoder().encode(answer.kid),
  );
}

export const newSecret = () => writeBase64(crypto.getRandomValues(new Uint8Array(32)), "base64url");

/** Whether the text stands for 32 bytes, as keys and secrets do here. */
export const isSecret = (text: unknown): text is string =>
  typeof text === "string" && /^[\w-]{43}$/.test(text);
