import { type DbEngine, StoreClosedError } from "orv_db";
import type { Receipt } from "../models/index.ts";

/**
 * What is in the receipts: kept beside the records, on the device and in the user's Drive folder. Without an
 * engine there is nothing to read, and a write fails.
 */
export class ReceiptStore {
  static readonly instance = new ReceiptStore();
  #engine: DbEngine | undefined;

  constructor(engine?: DbEngine) {
    this.#engine = engine;
  }

  attach(engine: DbEngine): void {
    this.#engine = engine;
  }

  /** Fails only when the content could be kept nowhere. */
  async write(receipt: Receipt, bytes: Uint8Array): Promise<void> {
    if (!this.#engine) throw new StoreClosedError("disposed");
    await this.#engine.blobs.write(receipt.path, bytes);
  }

  /** Undefined when there is no content, or none that can be read. */
  async read(receipt: Receipt): Promise<Uint8Array | undefined> {
    return this.#engine?.blobs.read(receipt.path);
  }

  async delete(receipt: Receipt): Promise<void> {
    await this.#engine?.blobs.delete(receipt.path);
  }
}
