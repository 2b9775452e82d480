import type { SealedEntries } from "platform";
import { DataKey } from "../crypto/index.ts";

const entry = "corvane.next.key";

/** Where this browser keeps the data key. */
export class SecureKeyVault {
  readonly #entries: Pick<SealedEntries, "read" | "write" | "delete">;

  constructor(entries: Pick<SealedEntries, "read" | "write" | "delete">) {
    this.#entries = entries;
  }

  /** Undefined when there is none. Fails when the browser can't tell: that is no reason to make another key. */
  async read(): Promise<DataKey | undefined> {
    const text = await this.#entries.read(entry);
    try {
      return text === undefined ? undefined : DataKey.decode(text);
    } catch {
      return undefined;
    }
  }

  write(key: DataKey): Promise<void> {
    return this.#entries.write(entry, key.encode());
  }

  delete(): Promise<void> {
    return this.#entries.delete(entry);
  }
}
