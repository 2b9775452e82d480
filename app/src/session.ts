import type { OrvAccountInfo } from "orv_auth";
import { ChangeNotifier } from "platform";

/** Who is signed in and whether the records sync, for everything below the gate. */
export class CorvaneSession extends ChangeNotifier {
  static readonly instance = new CorvaneSession();
  #account: OrvAccountInfo | undefined;
  #syncing = false;

  get account(): OrvAccountInfo | undefined {
    return this.#account;
  }

  get syncing(): boolean {
    return this.#syncing;
  }

  /** Tells nobody while the same person goes on in the same way. */
  update(account: OrvAccountInfo | undefined, syncing: boolean): void {
    const isSame = account ? this.#account?.equals(account) : !this.#account;
    if (isSame && syncing === this.#syncing) return;
    this.#account = account;
    this.#syncing = syncing;
    this.notify();
  }
}
