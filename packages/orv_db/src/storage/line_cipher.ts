import { readBase64, writeBase64 } from "platform";

const mark = "e1.";
const nonceLength = 12;

/**
 * Seals single lines of text with AES-256-GCM. A sealed line opens only under the same key and the same
 * associated text, such as the path of the file that it belongs to.
 */
export class LineCipher {
  readonly #key: CryptoKey;

  constructor(key: CryptoKey) {
    this.#key = key;
  }

  /** "e1." and, in base64url, a fresh nonce, the sealed text and its tag. */
  async encrypt(text: string, associated: string): Promise<string> {
    const iv = crypto.getRandomValues(new Uint8Array(nonceLength));
    const options = { name: "AES-GCM", iv, additionalData: utf8.encode(associated) };
    const sealed = new Uint8Array(await crypto.subtle.encrypt(options, this.#key, utf8.encode(text)));
    const line = new Uint8Array(nonceLength + sealed.length);
    line.set(iv);
    line.set(sealed, nonceLength);
    return mark + writeBase64(line, "base64url");
  }

  /** Fails when the line was altered, or sealed under another key or for another place. */
  async decrypt(line: string, associated: string): Promise<string> {
    if (!line.startsWith(mark)) throw new SyntaxError("Not an encrypted line");
    const bytes = readBase64(line.slice(mark.length));
    const iv = bytes.subarray(0, nonceLength);
    const options = { name: "AES-GCM", iv, additionalData: utf8.encode(associated) };
    return fromUtf8.decode(await crypto.subtle.decrypt(options, this.#key, bytes.subarray(nonceLength)));
  }
}

const utf8 = new TextEncoder();
const fromUtf8 = new TextDecoder("utf-8", { ignoreBOM: true });
