import { SealedEntries } from "platform";

const tokenKey = "corvane.monarch.token";
const emailKey = "corvane.monarch.email";
const deviceKey = "corvane.monarch.device";

/** Who is signed in to Monarch, as a whole; part of it would be of no use. */
export interface MonarchSession {
  readonly email: string;
  readonly token: string;
}

/** The secrets of the link to Monarch, sealed. */
export class MonarchVault {
  readonly #entries: Pick<SealedEntries, "read" | "write" | "delete">;

  constructor(entries: Pick<SealedEntries, "read" | "write" | "delete"> = new SealedEntries()) {
    this.#entries = entries;
  }

  /** None when nobody is signed in, or when what is stored can't be unsealed any more. */
  async read(): Promise<MonarchSession | undefined> {
    const [email, token] = await Promise.all([this.#entries.read(emailKey), this.#entries.read(tokenKey)]);
    return token === undefined ? undefined : { email: email ?? "", token };
  }

  async write({ email, token }: MonarchSession): Promise<void> {
    await this.#entries.write(tokenKey, token);
    await this.#entries.write(emailKey, email);
  }

  /** The device keeps its id: to Monarch it stays the same one. */
  async clear(): Promise<void> {
    await this.#entries.delete(tokenKey);
    await this.#entries.delete(emailKey);
  }

  /** Made when it is first asked for. */
  async deviceId(): Promise<string> {
    const stored = await this.#entries.read(deviceKey);
    if (stored) return stored;
    const id = crypto.randomUUID();
    await this.#entries.write(deviceKey, id);
    return id;
  }
}
