import type { Write } from "../../services/store/step.ts";
import { StoreBase } from "../../services/store/store_base.ts";
import { type KeyPair, sealField } from "../crypto/index.ts";
import { NextKeys } from "../keys/next_keys.ts";
import type { NextLock } from "../keys/next_lock.ts";
import { NextDb } from "./next_db.ts";

/** A store whose records are sealed wherever they lie. They can be had while it is "ready". */
export abstract class SealedStore extends StoreBase {
  /** The life of the store's key; one for all that are made from this store. */
  readonly keys: NextKeys;

  constructor(source?: SealedStore, write?: Write) {
    super(source, write);
    this.keys = source?.keys ?? new NextKeys(this.records);
  }

  get lock(): NextLock {
    return this.keys.lock;
  }

  /** The key pair for which bank data is sealed; undefined while no key is held. */
  async inbox(): Promise<KeyPair | undefined> {
    return this.keys.held?.inboxPair();
  }

  /** Seals a text on its own, over and above the record that it stands in. Fails while no key is held. */
  async sealField(text: string): Promise<string> {
    if (!this.keys.held) throw new Error("Your data is locked on this device.");
    return sealField(this.keys.held, text);
  }

  protected override labelOf(route: string): string {
    return NextDb.nameOf(route);
  }
}
