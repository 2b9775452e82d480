import { type MonarchCache, openMonarchCache } from "../cache/monarch_cache.ts";
import { MonarchVault } from "../cache/monarch_vault.ts";
import { noData } from "../data/monarch_data.ts";
import { MonarchFiles } from "../data/monarch_files.ts";
import { MonarchReader } from "./monarch_reader.ts";

export interface MonarchServiceOptions {
  readonly openCache?: () => Promise<MonarchCache>;
  readonly vault?: MonarchVault;
}

/** The user's link to Monarch: its data on this device, and how it gets there. */
export class MonarchService extends MonarchReader {
  static readonly instance = new MonarchService();

  readonly #openCache: () => Promise<MonarchCache>;
  readonly #vault: MonarchVault;
  #files: MonarchFiles | undefined;
  #starting: Promise<void> | undefined;

  constructor({ openCache = openMonarchCache, vault = new MonarchVault() }: MonarchServiceOptions = {}) {
    super();
    this.#openCache = openCache;
    this.#vault = vault;
  }

  /** Reads what is kept, once for everybody who asks. When the device can't be read, the next call tries again. */
  start(): Promise<void> {
    this.#starting ??= this.#start().catch(() => {
      this.#starting = undefined;
      this.show("unavailable", noData);
    });
    return this.#starting;
  }

  async #start(): Promise<void> {
    const cache = await this.#openCache();
    const files = new MonarchFiles(cache);
    await this.#read(files);
    this.#files = files;
    cache.listen(() => void this.#read(files));
  }

  async #read(files: MonarchFiles): Promise<void> {
    const [session] = await Promise.all([this.#vault.read(), files.read()]);
    this.show(session && files.hasSession ? "ready" : "signedOut", files.data);
  }
}
